import { Children, cloneElement, Fragment, isValidElement, type ReactElement, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';

interface Props {
  i18nKey: string;
  count?: number;
  values?: Record<string, unknown>;
  /** The structure that the numbered tags of the text stand for, counted from 0, texts and elements alike. */
  children?: ReactNode;
}

const tag = /<(\/?)(\d+)>|<br\/>/g;

/** Finds the tags first and fills the placeholders afterwards, so that a file called "<1>" stays a text. */
export function TranslatedRichText({ i18nKey, count, values, children }: Props) {
  const { t, i18n } = useTranslation();
  const raw = t(i18nKey, { count, skipInterpolation: true });
  const fill = (text: string) => i18n.services.interpolator.interpolate(text, { count, ...values }, i18n.language, {}) as string;
  return <>{layOver(raw, children, fill)}</>;
}

interface Level {
  out: ReactNode[];
  structure: ReactNode[];
  index?: number;
}

export function layOver(raw: string, structure: ReactNode, fill: (text: string) => string): ReactNode[] {
  const levels: Level[] = [{ out: [], structure: Children.toArray(structure) }];
  const top = () => levels[levels.length - 1];
  const write = (node: ReactNode) => top().out.push(<Fragment key={top().out.length}>{node}</Fragment>);
  const close = () => {
    const { out, index = 0 } = levels.pop() as Level;
    const element = top().structure[index];
    write(isValidElement(element) ? cloneElement(element as ReactElement<{ children?: ReactNode }>, undefined, out) : out);
  };
  let from = 0;
  for (const found of raw.matchAll(tag)) {
    if (found.index > from) write(fill(raw.slice(from, found.index)));
    from = found.index + found[0].length;
    if (!found[2]) write(<br />);
    else if (!found[1]) {
      const index = Number(found[2]);
      const inside = top().structure[index];
      const children = isValidElement(inside) ? (inside as ReactElement<{ children?: ReactNode }>).props.children : undefined;
      levels.push({ out: [], structure: Children.toArray(children), index });
    } else if (levels.length > 1) close();
  }
  if (from < raw.length) write(fill(raw.slice(from)));
  while (levels.length > 1) close();
  return levels[0].out;
}
