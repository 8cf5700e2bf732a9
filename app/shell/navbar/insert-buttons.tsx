import { ImageUp, type LucideIcon, MonitorUp, Radical, Shapes } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { IconButton } from '../../kit';

interface Insertion {
  label: string;
  /** The key of its tooltip. */
  text: string;
  icon: LucideIcon;
  run: () => void;
  isOffered?: boolean;
}

/** Pictures and drawings that become part of the open note. */
export const InsertButtons = observer(() => {
  const { nativeApi, uiStore } = useStores();
  const { t } = useTranslation();
  const insertions: Insertion[] = [
    {
      label: 'Upload Image and Insert',
      text: 'upload_image_and_insert',
      icon: ImageUp,
      run: () => uiStore.onUploadKivo(true),
    },
    {
      label: 'Insert Handwritten Equation',
      text: 'insert_handwritten_equation',
      icon: Radical,
      run: () => uiStore.onDrawIntoNote('equation'),
    },
    {
      label: 'Insert Handwritten Diagram or Picture',
      text: 'insert_handwritten_diagram_or_picture',
      icon: Shapes,
      run: () => uiStore.onDrawIntoNote('image'),
    },
    {
      label: 'Insert Screenshot',
      text: 'insert_screenshot',
      icon: MonitorUp,
      run: () => nativeApi.makeScreenshot(),
      isOffered: nativeApi.isInitialized,
    },
  ];
  const offered = insertions.filter(({ isOffered = true }) => isOffered);
  return offered.map(({ label, text, icon: Icon, run }) => (
    <IconButton key={text} icon={<Icon />} label={label} tooltip={t(text)} onClick={run} />
  ));
});
