import { expect, test, vi } from 'vitest';
import { rendered } from '../../testing/render';

const inline = (text: string, options = {}) => rendered(text, { htmlTags: true, renderElement: { inLine: true }, ...options });

test.each`
  text                                             | html
  ${'<b>a <i>*b*</i></b><br>'}                     | ${'<b>a <i><em>b</em></i></b><br />'}
  ${'<b>a'}                                        | ${'&lt;b&gt;a'}
  ${'a</div>'}                                     | ${'a&lt;/div&gt;'}
  ${'<B>a</B> <b class="c"\nid=d>e</b >'}          | ${'<b>a</B> <b class="c" id="d">e</b >'}
  ${'a <script>*b*</script> c'}                    | ${'a  c'}
  ${'a <svg viewBox="0 0 1 1"><g>*b*</g></svg> c'} | ${'a <svg viewbox="0 0 1 1"><g>*b*</g></svg> c'}
  ${'<code><code>a</code></code> <code>b'}         | ${'<code><code>a</code></code> &lt;code&gt;b'}
  ${'<!-- a -->b<!-- c -->'}                       | ${'b'}
`('$text', ({ text, html }) => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  expect(inline(text)).toBe(html);
  log.mockRestore();
});

test('tags that cross are shown where they do', () => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  expect(inline('<b><i>x</b></i>')).toBe('&lt;b&gt;<i>x&lt;/b&gt;</i>');
  expect(log).toHaveBeenCalledWith('Mismatched closing tag: </b>');
  log.mockRestore();
});

test('the line breaks between tags are none of the text', () => {
  expect(inline('<b>\n<i>\na\nb</i>\n</b>')).toBe('<b><i><br>a<br>b</i></b>');
});

test('without tag matching, tags stay as they are', () => {
  expect(inline('<b>a', { htmlDisableTagMatching: true })).toBe('<b>a');
  expect(inline('<b>a</b>', { htmlTags: false })).toBe('&lt;b&gt;a&lt;/b&gt;');
});

test('Word gets a blank that it keeps, and quotes with their look', () => {
  expect(inline('*a* b', { forDocx: true })).toBe('<em>a</em>&nbsp;b');
});
