// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest';
import { QuenloMarkdownModel as model } from './model';

afterEach(() => vi.restoreAllMocks());

const list = '- a\n\n[[toc]]\n\n# H';

test.each`
  options                                       | hasList  | hasToc
  ${{}}                                         | ${true}  | ${false}
  ${{ showToc: true, disableRules: ['toc'] }}   | ${true}  | ${true}
  ${{ showToc: true, isDisableFancy: true }}    | ${false} | ${true}
  ${{ isDisableFancy: true, disableRules: [] }} | ${false} | ${false}
`('render with $options', ({ options, hasList, hasToc }) => {
  const before = JSON.stringify([options, model.disableFancyArrayDef]);
  for (let i = 0; i < 2; i++) {
    const html = model.render(list, options);
    expect([html.includes('<li>a'), html.includes('table-of-contents')]).toEqual([hasList, hasToc]);
  }
  expect(JSON.stringify([options, model.disableFancyArrayDef])).toBe(before);
});

test('the container is laid out as asked', () => {
  expect(model.render('a')).toMatch(
    /^<div id="preview" style="justify-content:center;overflow-y:unset;will-change:transform;">\s*<div id="container-ruller"><\/div>\s*<div id="setText" style="display: block; justify-content: inherit;">\s*<div>a/,
  );
  expect(model.render('a', { fontSize: 12, padding: 3, maxWidth: '5cm' })).toContain(
    'inherit; font-size: 12px; padding-left: 3px; padding-right: 3px; max-width: 5cm;"',
  );
});

test('a page of its own', () => {
  expect(model.markdownToHTML('a', { htmlWrapper: true })).toMatch(/^<!DOCTYPE html>\s*<html lang="en-US">[\s\S]*<title>Title<\/title>/);
  const page = model.markdownToHTML('a', { htmlWrapper: { title: 'A < B', includeStyles: true } });
  expect(page).toContain('<title>A &lt; B</title>');
  expect(page).toMatch(/<style>[\s\S]*#preview/);
});

test('equations count on only through blocks with line numbers', () => {
  const equation = '\\begin{equation}a\\end{equation}';
  const numberOf = (options: object) => model.markdownToHTML(equation, options).match(/ number="(\d+)"/)?.[1];
  expect([numberOf({}), numberOf({}), numberOf({ lineNumbering: true }), numberOf({ lineNumbering: true })]).toEqual(['1', '1', '1', '2']);
  model.texReset(5);
  expect(numberOf({})).toBe('5');
});

test("a text's own commands hold in all its blocks, and in no other text", () => {
  const whole = { lineNumbering: true, startLine: 0 };
  const shown = (options: object) => model.markdownToHTML('$\\alpha$', { ...options, outMath: { include_mathml: true } });
  for (const options of [{}, whole]) {
    model.markdownToHTML('$\\renewcommand{\\alpha}{z}$', options);
    expect(shown({ ...whole, renderElement: { startLine: 0 } })).toContain('<mi>z</mi>');
    expect(shown(options)).toContain('<mi>&#x3B1;</mi>');
  }
});

test('documents with front matter, and their titles', () => {
  const result = model.qmdYamlToHTML('---\ntitle: T\nauthors: A, B\n---\nx', {}, true);
  expect(result).toMatchObject({ metadata: { title: 'T' }, error: '' });
  expect(result?.html).toMatch(/main-title[\s\S]*class="author"[\s\S]*>x</);
  expect(model.qmdYamlToHTML('x')).toMatchObject({ metadata: null, content: 'x', error: '' });
  expect(model.renderTitleQmd('A *b*')).toMatch(/^<h1 [^>]*class="main-title article-title"/);
  expect(model.renderTitleQmd('A *b*', {}, 'x', true)).toContain('A <em>b</em>');
  expect(model.renderTitleQmd('')).toBe('');
});

test('a failing rule costs its own render and no other', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  const validateLink = () => {
    throw new Error('broken');
  };
  expect(model.markdownToHTML('[a](b)', { validateLink })).toBe('');
  expect(model.markdownToHTMLSegments('[a](b)', { validateLink })).toBeNull();
  expect([log.mock.calls[0][0], error.mock.calls.length]).toEqual(['ERROR=>[markdownToHTML]=>', 2]);
  expect(model.markdownToHTML('a')).toBe('<div>a</div>\n');
});

test('the page gets each style sheet once', () => {
  expect([model.loadMathEngine(), model.loadMathEngine(true)]).toEqual([true, true]);
  expect(document.querySelectorAll('#SVG-styles, #Quenlo-styles')).toHaveLength(2);
  expect(document.getElementById('SVG-styles')?.textContent).toContain('mjx-container');
});

test('the table of contents is copied beside the text', () => {
  document.body.innerHTML = '<div id="toc"></div>';
  const html = model.markdownToHTML('# A\n\n[[toc]]');
  model.showTocInContainer(html);
  expect(document.getElementById('toc')?.textContent).toBe('A');
  expect(model.getTocContainerHTML(html, false)).toMatch(/^<div id="toc_container"><ul>/);
  expect(model.getTocContainerHTML('a')).toBe('');
});
