import { foldNodeProp, StringStream } from '@codemirror/language';
import { yaml } from '@codemirror/legacy-modes/mode/yaml';
import { tags } from '@lezer/highlight';
import type { BlockContext, Element, MarkdownConfig } from '@lezer/markdown';
import { skipText } from './skipped-text';

const fence = /^-------\s*$/;

const yamlTokens = {
  YAMLatom: tags.atom,
  YAMLmeta: tags.meta,
  YAMLnumber: tags.number,
  YAMLkeyword: tags.keyword,
  YAMLdef: tags.definition(tags.labelName),
  YAMLcomment: tags.comment,
  YAMLstring: tags.string,
};

function yamlElements(cx: BlockContext, lines: readonly string[], from: number): Element[] {
  const state = yaml.startState?.(2) as object;
  const elements: Element[] = [];
  let lineStart = from;
  for (const line of lines) {
    const stream = new StringStream(line, 4, 2);
    while (!stream.eol()) {
      stream.start = stream.pos;
      const name = `YAML${yaml.token(stream, state)}`;
      if (name in yamlTokens) elements.push(cx.elt(name, lineStart + stream.start, lineStart + stream.pos));
    }
    lineStart += line.length + 1;
  }
  return elements;
}

/** The fields of an article, above its text. */
export const frontMatter: MarkdownConfig = {
  defineNodes: [
    { name: 'Frontmatter', block: true },
    { name: 'FrontmatterMark', style: tags.processingInstruction },
    ...Object.entries(yamlTokens).map(([name, style]) => ({ name, style })),
  ],
  props: [
    // From the end of the first line, where the sign for folding stands.
    foldNodeProp.add({
      Frontmatter: ({ firstChild, lastChild }) => (firstChild && lastChild ? { from: firstChild.to - 1, to: lastChild.from - 1 } : null),
    }),
  ],
  parseBlock: [
    {
      name: 'FrontMatter',
      before: 'HorizontalRule',
      parse(cx, line) {
        if (cx.lineStart > 0 || !fence.test(line.text)) return false;
        const from = line.text.length + 1;
        const lines: string[] = [];
        while (cx.nextLine()) {
          if (!fence.test(line.text)) {
            lines.push(line.text);
            continue;
          }
          const end = cx.lineStart + line.text.length;
          const marks = [cx.elt('FrontmatterMark', 0, from), cx.elt('FrontmatterMark', cx.lineStart, end)];
          cx.addElement(cx.elt('Frontmatter', 0, end, [marks[0], ...yamlElements(cx, lines, from), marks[1]]));
          // The closing line is a rule as well.
          return false;
        }
        skipText(cx, 0);
        return true;
      },
    },
  ],
};
