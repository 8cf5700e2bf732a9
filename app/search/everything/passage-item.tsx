import { Users } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { appHistory } from '../../core/router/app-history';
import { Link } from '../../core/router/router';
import { useStores } from '../../core/use-stores';
import { mergeHighlightRanges, searchResultHeader } from '../../core/util/highlights';
import { PdfIcon, NoteIcon as PlainNoteIcon } from '../../kit';
import { SearchResultType } from './kinds';
import { RenderedText } from './rendered-text';
import type { NoteItem, PdfItem } from './results';
import styles from './results.module.css';

export type NoteIconComponent = ComponentType<{ item: QuenloFile }>;

interface Props {
  item: NoteItem | PdfItem;
  atOnce: boolean;
  NoteIcon: NoteIconComponent;
}

/** A passage of a note or of a PDF, under its file and its headings. */
export const PassageItem = observer(({ item, atOnce, NoteIcon }: Props) => {
  const { notes } = useStores();
  const note = item.type === SearchResultType.notes ? notes.findNoteByUuid(item.note_info.note_uuid) : undefined;
  const authors = authorsOf(item);
  const { header, highlights } = searchResultHeader(item);
  const name = item.filename + item.extension;
  return (
    <>
      <p className={styles.from}>
        <Link href={item.url} title={name}>
          {note ? <NoteIcon item={note} /> : item.type === SearchResultType.pdfs ? <PdfIcon /> : <PlainNoteIcon />}
          <span className={styles.name}>
            {item.filename}
            <i>{item.extension}</i>
          </span>
        </Link>
        {authors && (
          <span className={styles.authors}>
            · <Users size={16} aria-hidden="true" /> {authors}
          </span>
        )}
      </p>
      {header && (
        <h3>
          <Link href={item.url}>
            <RenderedText text={header} highlights={highlights} atOnce={atOnce} inline />
          </Link>
        </h3>
      )}
      <ResultContentMatch item={item} atOnce={atOnce} />
    </>
  );
});

const authorsOf = ({ paragraph_info }: Props['item']): string => {
  const author: unknown = paragraph_info?.author;
  return Array.isArray(author) ? author.map((name) => String(name).trim()).join(' ') : '';
};

function ResultContentMatch({ item: { content = '', matches, document_offset, url }, atOnce }: Pick<Props, 'item' | 'atOnce'>) {
  const ranges = [...(matches?.content ?? []), ...(document_offset ? [document_offset] : [])];
  const open = () => appHistory.push(url);
  return <RenderedText text={content} highlights={mergeHighlightRanges(ranges)} atOnce={atOnce} onTap={open} />;
}
