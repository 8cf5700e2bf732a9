import { TranslatedRichText } from 'locales';
import { ImageUp, Trash2 } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FEEDBACK_FILE_MAX_SIZE } from '../../core/constants';
import { classNames, IconButton } from '../../kit';
import styles from './support.module.css';

export const isTooLarge = ({ size }: File) => size > FEEDBACK_FILE_MAX_SIZE;

interface Props {
  files: File[];
  onAdd: (files: Iterable<File>) => void;
  onRemove: (file: File) => void;
  isDragOver: boolean;
  /** The last choice held a file that nobody may send. */
  refusesFile: boolean;
}

/** Pictures that go with the message. */
export function Attachments({ files, onAdd, onRemove, isDragOver, refusesFile }: Props) {
  const { t } = useTranslation();
  const chooser = useRef<HTMLInputElement>(null);
  const hasTooLarge = files.some(isTooLarge);
  return (
    <div className={styles.field}>
      <span>{t('attachment')}</span>
      <button
        type="button"
        className={classNames(styles.drop, isDragOver && styles.over, hasTooLarge && styles.wrong)}
        disabled={hasTooLarge}
        onClick={() => chooser.current?.click()}
      >
        <ImageUp size={24} aria-hidden="true" />
        {hasTooLarge ? (
          <span role="alert">{t('upload_image_limit_exceeded')}</span>
        ) : (
          <>
            <span>
              <TranslatedRichText i18nKey="image_upload_drag_drop">
                {'0'}
                <b />
              </TranslatedRichText>
            </span>
            <small className={classNames(refusesFile && styles.refusal)} role={refusesFile ? 'alert' : undefined}>
              {t('uploaded_image_format_error')}
            </small>
          </>
        )}
      </button>
      <input
        ref={chooser}
        type="file"
        accept="image/png,image/jpeg"
        multiple
        hidden
        onChange={({ target }) => {
          onAdd(target.files ?? []);
          // So that the same file can be chosen again.
          target.value = '';
        }}
      />
      {files.length > 0 && (
        <ul className={styles.strip}>
          {files.map((file, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same picture may be there twice.
            <li key={`${file.name} ${index}`} className={classNames(isTooLarge(file) && styles.wrong)}>
              <Picture file={file} />
              <IconButton
                icon={<Trash2 size={16} />}
                size="small"
                label={`${t('remove')}: ${file.name}`}
                tooltip={t('remove')}
                onClick={() => onRemove(file)}
              />
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}

function Picture({ file }: { file: File }) {
  const [address, setAddress] = useState<string>();
  useEffect(() => {
    const made = URL.createObjectURL(file);
    setAddress(made);
    return () => URL.revokeObjectURL(made);
  }, [file]);
  return <img src={address} alt={file.name} />;
}
