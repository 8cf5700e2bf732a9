import { Ellipsis } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { DropdownMenu, IconButton, type MenuItem } from '../../kit';
import { useMoveSheet } from '../dialogs/move-sheet';
import { InfoTooltipIcon } from '../navbar/export-menus';
import { type FileMenuEntry, fileMenuOf } from './file-menu';
import styles from './file-row.module.css';

interface Props {
  item: QuenloFile;
  onVisibleChange: (visible: boolean) => void;
}

/** What else can be done with an item. */
export const FileContextMenu = observer(({ item, onVisibleChange }: Props) => {
  const { t } = useTranslation();
  const showMoveSheet = useMoveSheet();
  const toMenuItem = ({ text, icon, info, danger, onClick, children }: FileMenuEntry): MenuItem => ({
    text: t(text),
    icon,
    danger,
    secondIcon: info && <InfoTooltipIcon title={t(info)} />,
    closeOnClick: true,
    onClick: () => onClick?.(item, showMoveSheet),
    children: children?.map(toMenuItem),
  });
  const items = fileMenuOf(item).map(toMenuItem);
  if (items.length === 0) return null;
  return (
    <DropdownMenu
      items={items}
      title={item.title}
      placement="bottomRight"
      actionSheetOptions={{ closable: true }}
      onVisibleChange={onVisibleChange}
    >
      <IconButton icon={<Ellipsis />} size="small" label={`More actions for ${item.title}`} tooltip={null} className={styles.more} />
    </DropdownMenu>
  );
});
