import { dark, inContent } from './selectors';

const quotesAndCode = (useColors: boolean) => `
${inContent('img')} { max-width: 100%; }
${inContent('blockquote')} { page-break-inside: avoid; margin: 0 0 1em 0; padding-left: 3em; border-left: 0.5em solid #eee;
  ${useColors ? 'color: #666;' : ''} }
${inContent('pre')} { border: none; padding: 0; overflow: auto; font-size: 85%; line-height: 1.45; border-radius: 6px; box-sizing: border-box;
  ${useColors ? 'background-color: #f8f8fa;' : ''} }
${inContent('pre code')} { padding: 1rem; display: block; overflow-x: auto; line-height: 24px; }
.empty { text-align: center; font-size: 18px; padding: 50px 0 !important; }
`;

const tables = (useColors: boolean) => `
${inContent('table')} { display: table; overflow: auto; max-width: 100%; border-collapse: collapse; page-break-inside: avoid; }
/* It scrolls rather than breaking its words. Paper can't: there it stays a table, which takes its head along to the next page. */
@media screen { ${inContent('table:not(.tabular)')} { display: block; width: fit-content; word-break: normal; } }
${inContent('table caption')} { text-align: center; }
${inContent('table th')} { text-align: center; font-weight: bold; }
${inContent('table th', 'table td')} { border: 1px solid #dfe2e5; padding: 6px 13px; }
${inContent('table tr')} { border-top: 1px solid ${useColors ? '#c6cbd1; background-color: #fff' : 'currentColor'}; }
${useColors ? `${inContent('table tr:nth-child(2n)')} { background-color: #f6f8fa; }` : ''}
`;

const titleBlock = `
${inContent('.main-title')} { text-align: center; line-height: 1.2; margin: 0 auto 1em auto; }
${inContent('.author')} { text-align: center; margin: 0 auto; display: flex; justify-content: center; flex-wrap: wrap; }
${inContent('.author p')} { min-width: 30%; max-width: 50%; padding: 0 7px; }
${inContent('.author p > span')} { display: block; text-align: center; }
${inContent('.section-title')} { margin-top: 1.5em; }
${inContent('.abstract')} { text-align: justify; margin-bottom: 1em; }
${inContent('.abstract p')} { margin-bottom: 0; }
`;

const darkColors = `
${dark(inContent('blockquote'))} { color: var(--content-02, #c2c2c2); border-left-color: var(--border-02, #4a4c53); }
${dark(inContent('pre'))} { background-color: var(--ui-02, #161618); }
${dark(inContent('table tr'))} { border-top-color: var(--border-02, #4a4c53); background-color: var(--ui-01, #1e1e20); }
${dark(inContent('table tr:nth-child(2n)'))} { background-color: var(--ui-02, #161618); }
${dark(inContent('table th', 'table td'))} { border-color: var(--border-02, #4a4c53); }
`;

export const textStyles = (useColors: boolean): string =>
  quotesAndCode(useColors) + tables(useColors) + titleBlock + (useColors ? darkColors : '');
