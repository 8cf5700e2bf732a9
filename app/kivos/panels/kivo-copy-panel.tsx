import { Check, Copy } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import type { KivoRecord } from '../../core/files/records';
import { useStores } from '../../core/use-stores';
import { isClipboardImageSupported } from '../../core/util/clipboard';
import type { RootStore } from '../../root/root-store';
import type { KivoCopyMode } from '../copying';
import { KivoExportFormat, makeKivoResultFormat } from '../result-formats';
import { useKivoRender } from '../use-kivo-render';
import { type ActionOption, ActionOptions } from './action-options';
import styles from './panels.module.css';

const codeModes: KivoCopyMode[] = ['Text', 'Equation LaTeX', 'LaTeX block math (not numbered)', 'LaTeX block math (numbered)'];
const addressModes: KivoCopyMode[] = ['Original Image Raw URL', 'Original Image Markdown URL', 'Original Image HTML <img> Tag'];
const imageModes: KivoCopyMode[] = ['Original PNG', 'Rendered PNG'];

/** One row for each way to copy, also for those that this kivo hasn't: the others keep their places. */
export function copyOptions(root: RootStore, kivo: KivoRecord, imageHeading: string): { options: ActionOption[]; autorunValue?: string } {
  const { kivos, settings, uiStore } = root;
  const { isSmallScreen, sidebarTabsClosed } = uiStore.screen;
  const mayRun = settings.autocopyKivo && uiStore.kivoView.isAllowAutorun && (!isSmallScreen || sidebarTabsClosed);
  let autorunValue: string | undefined;
  const row = (mode: KivoCopyMode, format: KivoExportFormat | null = null, texts: Partial<ActionOption> = {}): ActionOption => {
    const value = texts.hidden ? undefined : kivos.copyKivoToClipboardValue(kivo, mode, format);
    const isLastMode = kivos.lastCopyKivoMode === mode && kivos.lastCopyKivoExportFormatType === format;
    const autorun = mayRun && isLastMode && !kivos.isCopied(kivo, value);
    if (autorun && value) autorunValue = value;
    return {
      title: mode,
      subTitle: value,
      ...texts,
      hidden: !value,
      autorun,
      onClick: (ended, asked) => void kivos.copyKivoToClipboard(kivo, mode, format, ended, asked),
      actionIcon: <Copy size={20} />,
      doneIcon: <Check size={20} className={styles.done} />,
    };
  };
  const formats = kivos.kivoRenders.get(kivo.id)?.exportFormats ?? [];
  const formatRows = Object.values(KivoExportFormat).map((format) => {
    const found = formats.find((result) => result.format === format);
    const { title = '', subTitle = '', hidden = true } = found ?? { ...makeKivoResultFormat(format, '', true), hidden: true };
    return row('Export Format', format, { title, subTitle, hidden });
  });
  const images = imageModes.map((mode) => row(mode, null, { subTitle: '', isSlow: true, hidden: !isClipboardImageSupported() }));
  const heading = { title: imageHeading, isHeading: true, hidden: images.every(({ hidden }) => hidden) };
  const options = [...codeModes.map((mode) => row(mode)), ...formatRows, ...addressModes.map((mode) => row(mode)), heading, ...images];
  return { options, autorunValue };
}

export const KivoCopyPanel = observer(() => {
  const root = useStores();
  const { kivos, uiStore } = root;
  const { t } = useTranslation();
  const { currentKivo: kivo } = kivos;
  useKivoRender(kivo);
  if (!kivo) return null;
  const { isSmallScreen, sidebarTabsClosed } = uiStore.screen;
  const list = copyOptions(root, kivo, t('image'));
  return <ActionOptions id={kivo.id} title={t('code')} hasKeys mayTakeFocus={!isSmallScreen || sidebarTabsClosed} {...list} />;
});
