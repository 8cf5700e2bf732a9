import { observer } from 'mobx-react-lite';
import { type DragEvent, type FormEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { assertSupportedFiles } from '../../../core/files/file-rules';
import { useStores } from '../../../core/use-stores';
import { Button, Checkbox, Dialog } from '../../../kit';
import styles from './pdf-upload.module.css';
import { PdfUploadItemEditor } from './pdf-upload-item-editor';
import { PdfUploadCard, PdfUploadListHeader, PdfUploadRow } from './pdf-upload-rows';

const WIDTH = 1042;

/** What is to become of each PDF, before it is uploaded. */
export const PdfUploadModal = observer(() => {
  const { errors, modal, uiStore } = useStores();
  const { t } = useTranslation();
  if (!modal.isPdfUploadOpen) return null;
  const { pdfFile: edited, isEditSelectedPdfOpen } = modal;
  const onDrop = (event: DragEvent) => {
    try {
      assertSupportedFiles(event.dataTransfer);
      uiStore.onPasteFiles(event.dataTransfer.items);
    } catch (error) {
      errors.checkError(error);
    }
  };
  const close = isEditSelectedPdfOpen ? modal.closeEditSelectedPdf : uiStore.onClosePdfUploadModal;
  return (
    <Dialog open title={t('upload_pdf')} width={WIDTH} atBottom={uiStore.screen.isSmallScreen} onClose={close} onDrop={onDrop}>
      <div className={styles.content}>
        {isEditSelectedPdfOpen && edited ? <PdfUploadItemEditor key={edited.fileUniqueUUID} row={edited} /> : <PdfUploadForm />}
      </div>
    </Dialog>
  );
});

const PdfUploadForm = observer(() => {
  const { modal, pdfUpload, settings, uiStore } = useStores();
  const { t } = useTranslation();
  const [asksAgain, setAsksAgain] = useState(true);
  const { isSmallScreen } = uiStore.screen;
  const { pdfsUploadList: rows } = modal;
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (pdfUpload.hasInputError) return;
    if (!asksAgain) settings.setShowPdfUploadModal(false);
    uiStore.onUploadPdfs();
  };
  const Row = isSmallScreen ? PdfUploadCard : PdfUploadRow;
  return (
    <form className={styles.form} onSubmit={submit}>
      {rows.length > 0 && (
        <div className={styles.rows}>
          {!isSmallScreen && <PdfUploadListHeader />}
          {rows.map((row) => (
            <Row key={row.fileUniqueUUID} row={row} />
          ))}
        </div>
      )}
      <footer className={styles.footer}>
        <Button kind="link" onClick={uiStore.addPdfToUploadList}>
          {t('uploading_pdf.add_more_files')}
        </Button>
        <Checkbox checked={!asksAgain} onChange={(checked) => setAsksAgain(!checked)}>
          {t('dont_ask_me_again')}
        </Checkbox>
        <span className={styles.buttons}>
          <Button size="large" onClick={uiStore.onClosePdfUploadModal}>
            {t('cancel')}
          </Button>
          <Button size="large" kind="primary" type="submit" disabled={pdfUpload.hasInputError}>
            {t('upload')}
          </Button>
        </span>
      </footer>
    </form>
  );
});
