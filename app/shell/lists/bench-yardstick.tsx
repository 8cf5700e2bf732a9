import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { List, type RowComponentProps } from 'react-window';

const Row = ({ index, style, titles }: RowComponentProps<{ titles: string[] }>) => <div style={style}>{titles[index]}</div>;

/** The list component by itself, with the same number of rows and nothing but their names. */
export function showBareList(titles: string[]) {
  const place = document.body.appendChild(document.createElement('div'));
  place.style.height = '700px';
  flushSync(() =>
    createRoot(place).render(
      <List rowComponent={Row} rowCount={titles.length} rowHeight={40} rowProps={{ titles }} style={{ height: 700 }} />,
    ),
  );
  return () => place.remove();
}
