import { TranslatedRichText } from 'locales';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { Button, Dialog, DialogButtons, DialogQuestion } from '../../kit';

export const RemoveAccessDialog = observer(() => {
  const { modal, collaborators, uiStore } = useStores();
  const { t } = useTranslation();
  return (
    <Dialog open={modal.isRemoveMemberOpen} title={t('navbar_sharing.remove_access')} onClose={uiStore.onRejectRemoveMember}>
      <DialogQuestion>
        <TranslatedRichText i18nKey="remove_access" values={{ email: collaborators.removingEmail }}>
          Remove <b>them</b>
        </TranslatedRichText>
      </DialogQuestion>
      <DialogButtons>
        <Button size="large" onClick={uiStore.onRejectRemoveMember}>
          {t('cancel')}
        </Button>
        <Button size="large" kind="danger" onClick={uiStore.onAcceptRemoveMember}>
          {t('remove')}
        </Button>
      </DialogButtons>
    </Dialog>
  );
});
