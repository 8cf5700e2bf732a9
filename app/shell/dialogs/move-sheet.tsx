import { i18n } from 'locales';
import { ActionSheetHeader, useCustomSheet } from '../../kit';
import { MovePicker } from './folder-picker';

/** Small screens choose the target of a move in a sheet. */
export function useMoveSheet() {
  const { showCustomSheet, closeLatest } = useCustomSheet();
  return () =>
    showCustomSheet({
      screen: 'almost-full',
      content: (
        <>
          <ActionSheetHeader title={i18n.t('move_file_dialog.dialog_title', { count: 2 })} />
          <MovePicker onDone={closeLatest} />
        </>
      ),
    });
}
