import { TranslatedRichText } from 'locales';
import { observer } from 'mobx-react-lite';
import { useStores } from '../../core/use-stores';
import { Dialog } from '../../kit';

/** The server could make nothing of a PDF, and doesn't say why. */
export const PdfErrorDialog = observer(() => {
  const { modal, uiStore } = useStores();
  return (
    <Dialog open={modal.isLimitPdfModalOpen} onClose={uiStore.onLimitPdfModalClose}>
      <p>
        <TranslatedRichText i18nKey="pdf_page_upload_error" values={{ fileName: modal.fileNamePdf }}>
          {' '}
          <b />
        </TranslatedRichText>
      </p>
    </Dialog>
  );
});
