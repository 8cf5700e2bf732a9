// @vitest-environment jsdom
import { render, screen } from '@testing-library/react';
import { createElement } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { QuenloMarkdownModel } from '../model';
import { MarkdownLoaderView } from './markdown-loader-view';
import { MarkdownRenderView } from './markdown-render-view';

afterEach(() => vi.restoreAllMocks());

test('an excerpt is shown as it was written, with its table of contents', () => {
  const { container } = render(createElement(MarkdownRenderView, { text: '# "A" www.b.org\n\n[[toc]]' }));
  expect(container.querySelector('h1')?.innerHTML).toBe('"A" www.b.org');
  expect(container.querySelector('#preview > #container-ruller + #setText .table-of-contents')).not.toBeNull();
  expect(container.querySelector('#preview')?.getAttribute('style')).toContain('padding: 10px; overflow-y: auto');
});

test('children wait until the document is prepared, for ever when that fails', () => {
  render(createElement(MarkdownLoaderView, null, 'ready'));
  expect(screen.getByText('ready').id).toBe('content');
  vi.spyOn(QuenloMarkdownModel, 'loadMathEngine').mockReturnValue(false);
  render(createElement(MarkdownLoaderView, null, 'never'));
  expect(screen.getByText('Loading')).toBeTruthy();
});
