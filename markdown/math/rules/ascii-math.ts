import { escapeHtml, type InlineRule, type InlineState, optionsOf, type RenderRule } from '../../engine/framework';
import { nextIndexOf } from '../../engine/scan/next-index';
import { MathEngine } from '../typeset/facade';
import { formatMathEngineError } from '../typeset/log-error';
import { containerWidth } from '../typeset/token';

function pushAsciiMath(state: InlineState, content: string, markup = ''): void {
  const token = state.push('ascii_math', '', 0);
  token.content = content;
  token.markup = markup;
  if (state.env.tabulare) Object.assign(token, { return_asciimath: true });
}

/** AsciiMath between its tags. */
export const asciiMath: InlineRule = (state, silent) => {
  const { src, pos } = state;
  if (src[pos] !== '<' || !src.startsWith('<ascii>', pos) || optionsOf(state.md).mathEngine?.asciiMath === false) return false;
  const end = nextIndexOf(src, '</ascii>', pos);
  if (end < 0) return false;
  if (!silent) pushAsciiMath(state, src.slice(pos + '<ascii>'.length, end));
  state.pos = end + '</ascii>'.length;
  return true;
};

/** AsciiMath between single backticks, for texts that have no use for code spans. */
export const backtickAsAsciiMath: InlineRule = (state, silent) => {
  const { src, pos } = state;
  if (src[pos] !== '`' || src[pos + 1] === '`') return false;
  const asciiMath = optionsOf(state.md).mathEngine?.asciiMath;
  if (typeof asciiMath !== 'object' || !asciiMath.useBacktick) return false;
  const end = src.indexOf('`', pos + 1);
  if (!silent) {
    if (end < 0) state.pending += '`';
    else
      pushAsciiMath(
        state,
        src
          .slice(pos + 1, end)
          .replace(/[ \n]+/g, ' ')
          .trim(),
        '`',
      );
  }
  state.pos = end < 0 ? pos + 1 : end + 1;
  return true;
};

export const renderAsciiMath: RenderRule = (tokens, index, options) => {
  const { content } = tokens[index];
  const outMath: typeof options.outMath & { not_catch_errors?: boolean } = options.outMath ?? {};
  try {
    const { mathEngine, forDocx, accessibility, nonumbers } = options;
    const metric = { cwidth: containerWidth(options) };
    const html = MathEngine.AsciiMathToSvg(content, { display: false, metric, outMath, mathEngine, forDocx, accessibility, nonumbers });
    return `<span class="math-inline ascii">${html}</span>`;
  } catch (error) {
    const { message } = error as Error;
    console.error('ERROR [renderAsciiMath] MathEngine =>', message, error);
    formatMathEngineError(error, content, 'renderAsciiMath');
    if (outMath.not_catch_errors) throw { message, error };
    return `<p class="math-error">${escapeHtml(content)}</p>`;
  }
};
