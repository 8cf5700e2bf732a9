import { type Browser, chromium, type Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { attacks as formulaAttacks, loads } from '../../math/typeset/attacks';
import { QuenloMarkdownModel } from '../model';

// Every road by which a text could run script, each shown to a real browser. f() is the script that must not run.
const image = '<img src=x onerror=f()>';
const attacks = [
  ...['<script>f()</script>', 'x <script>f()</script>', image, `x ${image}`, '<img/src=x/onerror=f()>', '<img src="x"onerror=f()>'],
  ...[
    '<svg onload=f()></svg>',
    'x <svg/onload=f()></svg>',
    '<svg><script>f()</script></svg>',
    '<svg><set attributeName=onmouseover to=f()></svg>',
  ],
  ...['<svg><a xlink:href="javascript:f()"><text>x</text></a></svg>', '<svg><animate onbegin=f() attributeName=x dur=1s></svg>'],
  ...[
    `<svg><foreignObject>${image}</foreignObject></svg>`,
    `<svg><desc>${image}</desc></svg>`,
    `<svg></p><style><a id="</style>${image}">`,
  ],
  ...[`<svg><style><img title="</style>${image}"></style></svg>`, `<title><img title="</title>${image}"></title>`],
  ...[
    '<iframe src="javascript:parent.f()"></iframe>',
    'x <iframe srcdoc="<script>parent.f()</script>"></iframe>',
    '<embed src="javascript:f()">',
  ],
  ...[
    '<a href="javascript:f()">x</a>',
    '<a href="jAvA&Tab;script&colon;f()">x</a>',
    '<a href=" &#1;javascript:f()">x</a>',
    '[x](javascript:f())',
  ],
  ...[
    '[x](javascript&colon;f())',
    '[x]: javascript:f()\n\n[x]',
    '<javascript:f()>',
    '\\url{javascript:f()//http://x.com}',
    '\\url{<img src=x onerror=f()>}',
  ],
  ...[
    '![x](x"onerror=f())',
    '![x](x){width="9px;\\"onerror=f()"}',
    '![x](x){align="\\"onmouseover=f()//"}',
    '![" onerror=f() "](x " onerror=f() ")',
  ],
  ...['<details open ontoggle=f()>x</details>', '<input autofocus onfocus=f()>', `<noscript><p title="</noscript>${image}"></noscript>`],
  ...[
    `<textarea></textarea>${image}`,
    `x <textarea><img title="</textarea>${image}"></textarea>`,
    `<xmp><img title="</xmp>${image}"></xmp>`,
  ],
  ...[`<math><mtext><table><mglyph><style>${image}`, `<math><annotation-xml encoding="text/html">${image}</annotation-xml></math>`],
  ...['<form><button formaction="javascript:f()">x</button></form>', '<meta http-equiv=refresh content="0;url=javascript:f()">'],
  ...[`<!-->${image}-->`, `<!-- --!>${image} -->`, `<![CDATA[>${image}]]>`, `<?x >${image}?>`, `<!X ${image}>`, `<div\n${image}`],
  ...[`| a |\n|---|\n| ${image} |`, `\\section{${image}}`, `\\title{${image}}`, `\\textbf{${image}}`, `\\author{${image} \\and ${image}}`],
  ...[
    `\\underline{${image}}`,
    `\\icon{${image}}`,
    `\\ref{${image}}`,
    `\\begin{abstract}\n${image}\n\\end{abstract}`,
    '```"onmouseover="f()\nx\n```',
  ],
  ...[
    '$\\href{javascript:f()}{x}$',
    `$\\text{${image}}$`,
    `$\\tag{${image}}$`,
    '$\\label{"onmouseover="f()}x$',
    `<smiles>${image}</smiles>`,
  ],
  ...formulaAttacks,
];

const sets: Record<string, Record<string, unknown>> = {
  'without HTML': {},
  'with HTML': { htmlTags: true },
  'in the preview': { htmlTags: true, lineNumbering: true, previewUuid: 'x', copyToClipboard: true, outMath: { include_latex: true } },
  'without tag matching': { htmlTags: true, htmlDisableTagMatching: true },
  'with escaped tags': { htmlTags: true, htmlSanitize: { disallowedTagsMode: 'recursiveEscape' } },
  'for Word': { htmlTags: true, forDocx: true },
  'for slides': { htmlTags: true, forPptx: true },
  highlighted: { htmlTags: true, highlights: [{ start: 1, end: 12 }] },
};

let browser: Browser;
let page: Page;
let ran: number[] = [];
const requested: string[] = [];

beforeAll(async () => {
  const finder = await import(new URL('../../../scripts/chromium.mjs', import.meta.url).href);
  browser = await chromium.launch({ executablePath: finder.chromium(), args: ['--disable-gpu'] });
  page = await browser.newPage();
  await page.exposeFunction('attacked', (attack: number) => ran.push(attack));
  await page.route('**/*', (route) => {
    requested.push(route.request().url());
    return route.request().isNavigationRequest() ? route.fulfill({ body: '', contentType: 'text/html' }) : route.abort();
  });
  await page.goto('http://document.test/');
  vi.spyOn(console, 'log').mockImplementation(() => {});
});
afterAll(() => browser?.close());

/** Puts a text into the page as the preview does, then does to it what a reader could. Gives the attacks that ran. */
async function show(options: Record<string, unknown>, texts = attacks): Promise<string[]> {
  ran = [];
  const documents = texts.map((attack, i) => QuenloMarkdownModel.markdownToHTML(attack.replaceAll('f()', `attacked(${i})`), options));
  await page.evaluate(async (pieces) => {
    for (const html of pieces) {
      document.body.innerHTML = `<div>${html}</div>`;
      for (const element of document.querySelectorAll<HTMLElement>('div *')) {
        element.removeAttribute('target');
        element.focus?.();
        element.dispatchEvent(new MouseEvent('mouseover', { bubbles: true }));
        // Other links would leave the page.
        if (!/^(?!.*script)/i.test(element.getAttribute('href') ?? element.getAttribute('xlink:href') ?? ''))
          element.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));
      }
      // A link to a script runs it in a moment, unless the page has moved on.
      await new Promise((done) => setTimeout(done));
      const images = Array.from(document.images).filter((img) => !img.complete);
      await Promise.all(images.map((img) => new Promise((done) => img.addEventListener('error', done))));
    }
    // A page of its own is read by other rules than a piece that is put into one.
    const pages = pieces.map((html) => Object.assign(document.createElement('iframe'), { srcdoc: html }));
    const loaded = Promise.all(pages.map((frame) => new Promise((done) => frame.addEventListener('load', done))));
    document.body.replaceChildren(...pages);
    await loaded;
  }, documents);
  await page.waitForTimeout(50);
  return ran.map((i) => texts[i]);
}

test('the page notices what is not sanitised', async () => {
  const found = await show({ htmlTags: true, htmlSanitize: false });
  expect(found).toEqual(expect.arrayContaining([image, '<a href="javascript:f()">x</a>']));
});

test.each(Object.entries(sets))('no text runs script %s', async (_name, options) => expect(await show(options)).toEqual([]), 30_000);

test('no formula loads a file', async () => {
  const loaded = () => requested.filter((address) => address.includes('a.test'));
  await show({ accessibility: {}, outMath: { include_mathml: true } }, loads);
  expect(loaded()).toEqual([]);
  await show({ htmlTags: true }, ['<img src="//a.test">']);
  expect(loaded()).not.toEqual([]);
});

test('no text leaves its container, whatever tags it opens and closes', async () => {
  const names = 'b i p a div table tr td svg g code pre title textarea style select option math h1 ul li details template body'.split(' ');
  const words = [
    '\n',
    '\n\n',
    'word ',
    '**',
    '- ',
    '> ',
    '|a|\n|-|\n|',
    '\\textbf{',
    '\\section{',
    '}',
    '`',
    '[',
    '](b)',
    '<!--',
    '-->',
    '<plaintext>',
  ];
  const pieces = [...words, ...names.flatMap((name) => [`<${name}>`, `</${name}>`])];
  let seed = 1;
  const random = (below: number) => {
    seed = (seed * 1103515245 + 12345) % 2 ** 31;
    return (seed >> 8) % below;
  };
  const texts = Array.from({ length: 2000 }, () => Array.from({ length: 12 }, () => pieces[random(pieces.length)]).join(''));
  const documents = texts.map((text) => QuenloMarkdownModel.markdownToHTML(text, { htmlTags: true }));
  const left = await page.evaluate(
    (list) =>
      list.map((html) => {
        const { body } = new DOMParser().parseFromString(`<!doctype html><body><div>${html}</div><hr id="behind">`, 'text/html');
        return body.childNodes.length !== 2 || (body.lastChild as Element).id !== 'behind';
      }),
    documents,
  );
  expect(texts.filter((_text, i) => left[i])).toEqual([]);
});
