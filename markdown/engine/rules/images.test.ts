import { expect, test } from 'vitest';
import { QuenloMarkdownModel } from '../model';
import { parseImageParams, svgToBase64Img } from './images';

const html = (text: string, options = {}) =>
  QuenloMarkdownModel.markdownToHTML(text, options)
    .replace(/^<div>|<\/div>\n?$/g, '')
    .replaceAll('\n', '');
const figure = (image: string, align = 'center') => `<figure style="text-align: ${align}">${image}</figure>`;

test.each`
  params                                 | attributes
  ${'width=50%'}                         | ${'width=50% style=width: 50%;'}
  ${'width = "300px", height = \'2cm\''} | ${'width=300px height=2cm style=width: 300px;height: 2cm;'}
  ${'width=300, left'}                   | ${'data-align=left style='}
  ${'align=right, other=1'}              | ${'data-align=right style='}
  ${'width=9px;position:fixed'}          | ${'width=9px style=width: 9px;'}
  ${'align=left;x:y, width=url(9px)'}    | ${'data-align=left style='}
  ${'align='}                            | ${'style='}
`('$params', ({ params, attributes }) =>
  expect(
    parseImageParams(params)
      ?.map((pair) => pair.join('='))
      .join(' '),
  ).toBe(attributes),
);

test.each`
  text                               | image
  ${'![a *b*](c.png)'}               | ${figure('<img src="c.png" alt="a b" data-align="center">')}
  ${'![a](c "d") {width=50%, left}'} | ${figure('<img src="c" alt="a" width="50%" data-align="left" style="width: 50%;" title="d">', 'left')}
  ${'x ![a](c){width=5%} y'}         | ${'x <img src="c" alt="a" width="5%" style="width: 5%;"> y'}
  ${'x\n![a](c)\ny'}                 | ${`x<br>${figure('<img src="c" alt="a" data-align="center">')}<br>y`}
  ${'![a](c) {b{c}}'}                | ${'<img src="c" alt="a">{b{c}}'}
  ${'![a][b]{x}\n\n[b]: c (d)'}      | ${'<img src="c" alt="a" title="d">{x}'}
  ${'![a] ![](c ![a](javascript:b)'} | ${'![a] ![](c ![a](javascript:b)'}
  ${'[![a](b)](c)'}                  | ${'<a href="c" target="_blank" rel="noopener" style="display: inline-block"><img src="b" alt="a"></a>'}
`('$text', ({ text, image }) => expect(html(text)).toBe(image));

test('names of files may hold blanks, and stay as written beside the address', () => {
  expect(html('![a](my file.png "b")', { enableFileLinks: true })).toContain(
    '<img src="my%20file.png" alt="a" data-origin-src="my file.png"',
  );
});

test('slides get an image as a block of its own', () => {
  expect(html('a\n![b *c*](d "e"){width=5%}\nf', { forPptx: true })).toContain(
    figure('<img src="d" alt="b c" title="e" width="5%" data-align="center" style="width: 5%;">'),
  );
});

test('Word gets drawings as images, whatever letters they hold', () => {
  const svg = '<svg>\n<text>Größe</text>\n</svg>';
  const [, source = ''] =
    /<img class="imgSvg" src="data:image\/svg\+xml;base64,(.*?)"/.exec(html(`a\n${svg}\nb`, { forDocx: true, htmlTags: true })) ?? [];
  expect(Buffer.from(source, 'base64').toString().trim()).toBe(svg);
  expect(svgToBase64Img('', 'a"')).toBe('<img class="imgSvg" id = "a&quot;" src="data:image/svg+xml;base64,"/>');
});
