import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { Dialog } from '../../kit';
import { ContactForm } from './contact-form';

/** On wide screens. Phones have the form among the settings. */
export const SupportDialog = observer(() => {
  const { support } = useStores();
  const { t } = useTranslation();
  return (
    <Dialog open={support.supportOpen} title={t('contact_us')} onClose={() => support.setSupportOpen(false)} width={560}>
      <ContactForm />
    </Dialog>
  );
});
