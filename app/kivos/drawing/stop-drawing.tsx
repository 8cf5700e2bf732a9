import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { Button, Dialog, DialogButtons, DialogQuestion } from '../../kit';
import { useCanvas } from './canvas';
import { isGivenUp, stop } from './ending';

const WIDTH = 420;

export const StopDrawingModal = observer(({ open, onContinue }: { open: boolean; onContinue: () => void }) => {
  const root = useStores();
  const drawing = useCanvas();
  const { t } = useTranslation();
  const isLost = isGivenUp(root, drawing);
  const kept = drawing.strokes.length ? 'stop_drawing_equation' : 'stop_drawing_equation_empty';
  const onStop = () => {
    onContinue();
    void stop(root, drawing);
  };
  return (
    <Dialog open={open} width={WIDTH} title={t('title_stop_drawing')} mask={!root.uiStore.screen.isSmallScreen} onClose={onContinue}>
      <DialogQuestion>{t(isLost ? 'stop_drawing' : kept)}</DialogQuestion>
      <DialogButtons>
        <Button size="large" onClick={onContinue}>
          {t('continue')}
        </Button>
        <Button size="large" kind={isLost ? 'danger' : 'primary'} onClick={onStop}>
          {t('stop')}
        </Button>
      </DialogButtons>
    </Dialog>
  );
});
