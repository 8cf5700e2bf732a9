import { i18n } from 'locales';
import { Ellipsis } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { DropdownMenu, IconButton, type MenuItem } from '../../kit';
import { useMoveSheet } from '../dialogs/move-sheet';
import { InfoTooltipIcon } from '../navbar/export-menus';
import { type FileMenuEntry, fileMenuOf, hasFileMenu } from './file-menu';

interface Props {
  item: QuenloFile;
  onVisibleChange: (visible: boolean) => void;
}

/** What else can be done with an item. */
export const FileContextMenu = observer(({ item, onVisibleChange }: Props) => {
  const showMoveSheet = useMoveSheet();
  const toMenuItem = ({ text, icon, info, danger, onClick, children }: FileMenuEntry): MenuItem => ({
    text: i18n.t(text),
    icon,
    danger,
    secondIcon: info && <InfoTooltipIcon title={i18n.t(info)} />,
    closeOnClick: true,
    onClick: () => onClick?.(item, showMoveSheet),
    children: children?.map(toMenuItem),
  });
  if (!hasFileMenu(item)) return null;
  return (
    <DropdownMenu
      items={() => fileMenuOf(item).map(toMenuItem)}
      title={item.title}
      placement="bottomRight"
      actionSheetOptions={{ closable: true, about: item.id }}
      onVisibleChange={onVisibleChange}
    >
      <IconButton icon={<Ellipsis />} size="small" label={`More actions for ${item.title}`} tooltip={null} />
    </DropdownMenu>
  );
});
