import { observer } from 'mobx-react-lite';
import { type FormEvent, useId, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { isValidPageRanges } from '../../../core/files/page-ranges';
import type { PdfUploadItem } from '../../../core/files/pdf-upload-item';
import { useStores } from '../../../core/use-stores';
import { Button, DialogButtons, Input } from '../../../kit';
import { PageRangesHelp } from './help';
import { EquationNumberingSelect, SectionNumberingSelect, useNumberingTitles } from './numbering-selects';
import styles from './pdf-upload.module.css';
import { hasWarning, PdfUploadWarning } from './warning';

/** One file on a phone. Nothing reaches its row before it is saved. */
export const PdfUploadItemEditor = observer(({ row }: { row: PdfUploadItem }) => {
  const { modal, pdfUpload, uiStore } = useStores();
  const { t } = useTranslation();
  const id = useId();
  const titles = useNumberingTitles();
  const [values, setValues] = useState(() => {
    const { fileName, pageRanges, sectionNumbering, equationNumbering } = row.options;
    return { fileName, pageRanges, sectionNumbering, equationNumbering };
  });
  const change = (changes: Partial<typeof values>) => setValues({ ...values, ...changes });
  const disabled = !!row.inputError.fileSize;
  const isNamed = !!values.fileName.trim();
  const isValid = isNamed && isValidPageRanges(values.pageRanges);
  const remove = () => {
    pdfUpload.removePdfFromUploadList(row.fileUniqueUUID);
    modal.closeEditSelectedPdf();
  };
  const save = (event: FormEvent) => {
    event.preventDefault();
    if (isValid && !disabled) uiStore.onSaveSelectedPdfChanges(row.fileUniqueUUID, values);
  };
  return (
    <form className={styles.editor} onSubmit={save}>
      {hasWarning(row) && <PdfUploadWarning row={row} onRemove={remove} />}
      <div>
        <label htmlFor={`${id}-name`}>{t('uploading_pdf.file_name')}</label>
        <Input
          id={`${id}-name`}
          size="large"
          disabled={disabled}
          value={values.fileName}
          invalid={!isNamed}
          onChange={({ target }) => change({ fileName: target.value })}
        />
      </div>
      <div>
        <span>
          <label htmlFor={`${id}-pages`}>{t('uploading_pdf.page_ranges')}</label> <PageRangesHelp />
        </span>
        <Input
          id={`${id}-pages`}
          size="large"
          disabled={disabled}
          placeholder={t('uploading_pdf.page_ranges_format_placeholder')}
          value={values.pageRanges}
          invalid={!isValidPageRanges(values.pageRanges)}
          onChange={({ target }) => change({ pageRanges: target.value })}
        />
        <small>{t('uploading_pdf.page_ranges_hint')}</small>
      </div>
      <div>
        {titles.section}
        <SectionNumberingSelect
          label={titles.section}
          disabled={disabled}
          value={values.sectionNumbering}
          onChange={(sectionNumbering) => change({ sectionNumbering })}
        />
      </div>
      <div>
        {titles.equation}
        <EquationNumberingSelect
          label={titles.equation}
          disabled={disabled}
          value={values.equationNumbering}
          onChange={(equationNumbering) => change({ equationNumbering })}
        />
      </div>
      <Button kind="link" onClick={remove}>
        {t('uploading_pdf.remove_this_pdf')}
      </Button>
      <DialogButtons>
        <Button size="large" onClick={modal.closeEditSelectedPdf}>
          {t('cancel')}
        </Button>
        <Button size="large" kind="primary" type="submit" disabled={!isValid || disabled}>
          {t('save')}
        </Button>
      </DialogButtons>
    </form>
  );
});
