import { escapeHtml, type RenderRule, type Token } from '../../engine/framework';
import { getLabelByUuidFromLabelsList } from '../../engine/labels';
import { getStyleFromHighlight } from '../../engine/positions/highlights';
import type { TheoremStyle } from './numbering';

const bold = 'font-weight: bold; font-style: normal;';
const upright = 'font-style: normal;';
const italic = 'font-style: italic;';
const styles: Record<TheoremStyle, { block: string; title: string; description: string }> = {
  plain: { block: italic, title: bold, description: bold },
  definition: { block: upright, title: bold, description: upright },
  remark: { block: upright, title: italic, description: upright },
};
const styleOf = (token: Token) => styles[token.envStyle as TheoremStyle];

const space = (pixels: number) => `<span style="margin-right: ${pixels}px"></span>`;
const highlightStyle = ({ highlightAll, highlights }: Token): string =>
  highlightAll && highlights?.length ? escapeHtml(getStyleFromHighlight(highlights[0])) : '';
const nothing: RenderRule = () => '';
const closeDiv: RenderRule = () => '</div>';

const declarations = ['newtheorem', 'theoremstyle', 'theorem_setcounter', 'renewcommand_qedsymbol', 'qedsymbol'];

/** Theorems, proofs and the declarations that leave nothing to see. */
export const theoremRenderers: Record<string, RenderRule> = {
  ...Object.fromEntries(declarations.map((type) => [type, nothing])),
  theorem_open: (tokens, index) => {
    const { uuid, envNumber } = tokens[index];
    const label = getLabelByUuidFromLabelsList(uuid);
    const style = `style="${styleOf(tokens[index]).block} padding: 10px 0;"`;
    if (!label) return `<div class="theorem" ${style}>`;
    return `<div id="${escapeHtml(label.id)}" class="theorem" number="${envNumber}" ${style}>`;
  },
  theorem_print_open: (tokens, index) => `<span style="${styleOf(tokens[index]).title}" class="theorem-title">`,
  theorem_print_close: (tokens, index) => {
    const { envNumber, envStyle, envDescription } = tokens[index];
    const number = (envNumber && ` ${envNumber}`) + (envStyle === 'plain' || !envDescription ? '.' : '');
    const highlight = highlightStyle(tokens[index]);
    return `${highlight ? `<span style="${highlight}">${number}</span>` : number}</span>${space(envDescription ? 10 : 16)}`;
  },
  theorem_description_open: (tokens, index) => `<span style="${styleOf(tokens[index]).description}">(`,
  theorem_description_close: (tokens, index) => `)${tokens[index].envStyle === 'plain' ? '' : '.'}</span>${space(16)}`,
  theorem_close: closeDiv,
  proof_open: (tokens, index) => {
    const { uuid, highlightAll, highlights } = tokens[index];
    const next = tokens[index + 1];
    if (highlightAll && next?.type === 'proof_print') Object.assign(next, { highlightAll, highlights });
    const label = getLabelByUuidFromLabelsList(uuid);
    return `<div${label ? ` id="${escapeHtml(label.id)}"` : ''} class="proof" style="${upright} padding: 10px 0;">`;
  },
  proof_print: (tokens, index) => `<span style="${italic}${highlightStyle(tokens[index])}">Proof.</span>${space(10)}`,
  proof_close: closeDiv,
  qedsymbol_open: () => '<span style="float: right;">',
  qedsymbol_close: () => '</span>',
};
