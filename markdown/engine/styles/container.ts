import { headings } from './selectors';

/** The base of a page that holds nothing but rendered text. */
export const ContainerStyle = (useColors = true): string => {
  const color = (value: string) => (useColors ? `color: ${value};` : '');
  return `
html, body { width: 100%; height: 100%; }
*, *::before, *::after { box-sizing: border-box; }
body { margin: 0; font-size: 14px; line-height: normal; ${color('#1E2029')} }
hr { box-sizing: content-box; height: 0; overflow: visible; }
${headings.join(', ')} { margin-top: 0; margin-bottom: 0.5em; font-weight: 500; ${color('rgba(0, 0, 0, 0.85)')} }
p { margin-top: 0; margin-bottom: 1em; }
ol, ul, dl { margin-top: 0; margin-bottom: 1em; }
ol ol, ul ul, ol ul, ul ol { margin-bottom: 0; }
dt { font-weight: 500; }
dd { margin-bottom: 0.5em; margin-left: 0; }
blockquote, figure { margin: 0 0 1em; }
dfn { font-style: italic; }
b, strong { font-weight: bolder; }
small { font-size: 80%; }
sub, sup { position: relative; font-size: 75%; line-height: 0; vertical-align: baseline; }
sub { bottom: -0.25em; }
sup { top: -0.5em; }
a { text-decoration: none; background-color: transparent; cursor: pointer; transition: color 0.3s; ${color('#0B93ff')} }
a:hover { text-decoration: none; outline: 0; ${color('#33aaff')} }
a:active { text-decoration: none; outline: 0; ${color('#0070d9')} }
a[disabled] { cursor: not-allowed; pointer-events: none; ${color('rgba(0, 0, 0, 0.25)')} }
pre, code, kbd, samp { font-size: 1em; }
pre { margin-top: 0; margin-bottom: 1em; overflow: auto; }
img { vertical-align: middle; border-style: none; }
svg:not(:root) { overflow: hidden; }
table { border-collapse: collapse; }
caption { padding-top: 0.75em; padding-bottom: 0.3em; text-align: left; caption-side: bottom; ${color('rgba(0, 0, 0, 0.45)')} }
th { text-align: inherit; }
`;
};
