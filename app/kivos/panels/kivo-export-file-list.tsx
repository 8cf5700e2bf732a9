import { Download, FileText, type LucideIcon, Table } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { type KivoFileExport, kivoFileExports } from '../copying';
import { ActionOptions } from './action-options';

const icons: Record<KivoFileExport, LucideIcon> = { DOCX: FileText, 'PDF (with HTML)': FileText, 'PDF (with LaTeX)': FileText, CSV: Table };

/** The files that the open kivo can be saved as. */
export const KivoExportFileList = observer(() => {
  const { kivos } = useStores();
  const { t } = useTranslation();
  const kivo = kivos.currentKivo;
  const names = (Object.keys(kivoFileExports) as KivoFileExport[]).filter((name) => kivo && kivos.exportKivoToFileValue(kivo, name));
  if (!kivo || !names.length) return null;
  const options = names.map((name) => ({
    title: name,
    titleIcon: icons[name],
    onClick: () => kivos.exportKivoToFile(kivo, name),
    actionIcon: <Download size={20} />,
    doneIcon: <Download size={20} />,
  }));
  return <ActionOptions id={`${kivo.id}-file`} title={t('file')} options={options} />;
});
