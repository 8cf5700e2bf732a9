import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { MAX_KIVO_CONTENT_LENGTH } from '../../core/constants';
import { classNames, TextArea } from '../../kit';
import styles from './edit-kivo.module.css';
import { type KivoDraft, type KivoFormat, type ToInlineText, typeLatex, typeText } from './kivo-draft';

const FEWEST_ROWS = 2;
const MOST_ROWS = 5;

interface Props {
  draft: KivoDraft;
  format: KivoFormat;
  hasLatexFormat: boolean;
  /** Long content scrolls in the box, so that the preview stays in sight. */
  isLimited: boolean;
  /** The box takes the keyboard whenever this changes. */
  focusKey: unknown;
  toText: ToInlineText;
  onChange: (draft: KivoDraft) => void;
}

/** Where the kivo is typed, in one of its two formats. */
export function EditBox({ draft, format, hasLatexFormat, isLimited, focusKey, toText, onChange }: Props) {
  const { t } = useTranslation();
  const box = useRef<HTMLTextAreaElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was chosen shows in the box, where typing goes on.
  useEffect(() => {
    // Only after this turn the dialog leaves the focus where it is put.
    const timer = setTimeout(() => box.current?.focus());
    return () => clearTimeout(timer);
  }, [format, focusKey]);

  const isLatex = format === 'latex';
  const isDiscarded = isLatex && draft.isTextEdited;
  const value = isDiscarded ? t('modal_edit_kivo.latex_edit_warning') : draft[format];
  const rows = value.split('\n', MOST_ROWS).length;
  const discardText = () => onChange(typeLatex(draft.latex, toText));
  return (
    <>
      {!isLatex && draft.isTextEdited && draft.latex && hasLatexFormat && (
        <p className={styles.warning}>{t('modal_edit_kivo.text_edit_warning')}</p>
      )}
      <TextArea
        ref={box}
        aria-label={isLatex ? 'Edit box in LaTex format' : 'Edit box in Text format'}
        className={classNames(styles.box, isLimited && styles.limited, isDiscarded && styles.discarded)}
        rows={Math.max(FEWEST_ROWS, rows)}
        maxLength={MAX_KIVO_CONTENT_LENGTH}
        spellCheck={false}
        readOnly={isDiscarded}
        value={value}
        onClick={isDiscarded ? discardText : undefined}
        onKeyDown={(event) => {
          if (!isDiscarded || event.key !== 'Enter') return;
          event.preventDefault();
          discardText();
        }}
        onChange={({ target }) => onChange(isLatex ? typeLatex(target.value, toText) : typeText(draft, target.value))}
      />
      {draft[format].length >= MAX_KIVO_CONTENT_LENGTH && <p className={styles.warning}>{t('maximum_kivo_content_length_reached')}</p>}
    </>
  );
}
