import { optionsOf, type Parser, type RenderRule } from '../framework';
import { colourCode, knowsLanguage } from '../highlighter';
import { addLineAttributes, hasLines } from '../html/line-attributes';
import { code_block_injectLineNumbers } from '../html/line-numbers';
import { codeHighlightDef } from '../scan/patterns';
import { formatSource } from '../sources';
import { codeClass } from '../styles';
import { clipboardCopyElement } from './copy-button';
import { getHtmlSeparatingSpanContainer } from './separating-spans';

export { fenceBlock } from './fence';

type Highlight = (code: string, language: string, attributes: string) => string;

const highlightWith =
  (auto: boolean, previous: Highlight | null | undefined): Highlight =>
  (code, language, attributes) => {
    if (!language && auto) return colourCode(code);
    if (!knowsLanguage(language)) return previous?.(code, language, attributes) ?? '';
    return colourCode(code, language.toLowerCase() === 'latex' ? 'tex' : language);
  };

/** Marks code elements for the style sheet: those that have a class first, and those without attributes. */
const withCodeClass =
  (render: RenderRule): RenderRule =>
  (...args) =>
    render(...args)
      .replace('<code class="', `<code class="${codeClass} `)
      .replace('<code>', `<code class="${codeClass}">`);

const overlayStyle = 'overflow: auto; position: relative;';

const fenceAround = (render: RenderRule): RenderRule => {
  const renderCode = withCodeClass(render);
  return (tokens, index, options, env, renderer) => {
    const token = tokens[index];
    let code = renderCode(tokens, index, options, env, renderer);
    if (token.info === 'mol' && options.outMath?.include_mol) {
      const mol = `<mol style="display: none;">${formatSource(token.content, true)}</mol>`;
      code = code.replace('</pre>', () => `${mol}</pre>`);
    }
    const spans = options.previewUuid ? getHtmlSeparatingSpanContainer(token.contentSpan ?? '') : '';
    const button = options.copyToClipboard ? clipboardCopyElement(token.content) : '';
    const withLines = !!options.lineNumbering && hasLines(token);
    if (withLines) addLineAttributes(token, options);
    // The marks and the button lie over the code, so they need a positioned element around them.
    if (spans || button || (!withLines && options.previewUuid)) {
      token.attrJoin('style', overlayStyle);
      return `<div${renderer.renderAttrs(token)}>${code}${spans}${button}</div>`;
    }
    return withLines ? code.replace('<pre>', () => `<pre${renderer.renderAttrs(token)}>`) : code;
  };
};

/** Colours code, and gives its blocks their lines, marks and copy buttons. */
export function mdPluginHighlightCode(parser: Parser, codeHighlight: { auto?: boolean; code?: boolean } = {}): void {
  const { auto, code } = { ...codeHighlightDef, ...codeHighlight };
  const options = optionsOf(parser);
  options.highlight = highlightWith(auto, options.highlight);
  const { rules } = parser.renderer;
  rules.fence = fenceAround(rules.fence as RenderRule);
  if (code) rules.code_block = withCodeClass(code_block_injectLineNumbers);
}
