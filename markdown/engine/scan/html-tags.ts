import { htmlBlockNames } from '../framework';
import { attribute } from './patterns';

const openTag = `<([A-Za-z][A-Za-z0-9-]*)${attribute}*\\s*(/?)>`;
export const HTML_OPEN_TAG = new RegExp(`^${openTag}`);
/** An opening tag, a comment, a processing instruction, a declaration or a CDATA section. */
export const HTML_OPEN_TAG_RE = new RegExp(
  `^(?:${openTag}|<!---->|<!--(?:-?[^>-])(?:-?[^-])*-->|<[?].*?[?]>|<![A-Z]+\\s+[^>]*>|<!\\[CDATA\\[[\\s\\S]*?\\]\\]>)`,
);
export const HTML_CLOSE_TAG_RE = /^<\/([A-Za-z][A-Za-z0-9-]*)\s*>/;

export const selfClosingTags = [
  'area',
  'base',
  'br',
  'col',
  'embed',
  'hr',
  'img',
  'input',
  'link',
  'meta',
  'param',
  'source',
  'track',
  'wbr',
];

/** How raw HTML blocks begin and end; one without an end runs to a blank line. The flag lets a block interrupt a paragraph. */
export const HTML_SEQUENCES: [open: RegExp, close: RegExp | '', interrupts: boolean][] = [
  [/^<script(?=\s|>|$)/i, /<\/script>/i, true],
  [/^<pre(?=\s|>|$)/i, /<\/pre>/i, true],
  [/^<style(?=\s|>|$)/i, /<\/style>/i, true],
  [/^<!--/, /-->/, true],
  [/^<\?/, /\?>/, true],
  [/^<![A-Z]/, />/, true],
  [/^<!\[CDATA\[/, /\]\]>/, true],
  [new RegExp(`^<(?:${htmlBlockNames.join('|')})(?=\\s|/?>|$)`, 'i'), '', true],
  [new RegExp(`${HTML_OPEN_TAG.source}\\s*$`), '', false],
];

/** The outermost complete elements of one tag name. */
export function extractFullHtmlTagContent(html: string, tagName: string): string[] {
  const elements: string[] = [];
  try {
    const starts: number[] = [];
    for (const match of html.matchAll(new RegExp(`<${tagName}\\b[^>]*>|</${tagName}>`, 'gi'))) {
      if (!match[0].startsWith('</')) {
        starts.push(match.index);
        continue;
      }
      const start = starts.pop();
      if (start !== undefined && starts.length === 0) elements.push(html.slice(start, match.index + match[0].length));
    }
  } catch (error) {
    console.error('[ERROR]=>[extractFullHtmlTagContent]=>', error);
  }
  return elements;
}
