import { QuenloMarkdownModel } from '../engine/model';
import { addContextMenuListeners, installClipboardCopy } from '../engine/page';
import { example } from './example';

// The engine alone: source on the left, result on the right. Nothing is stored but the text, in this browser.

const element = <T extends HTMLElement>(id: string) => document.getElementById(id) as T;
const source = element<HTMLTextAreaElement>('source');
const content = element('preview-content');
const storageKey = 'markdownPlayText';

const switches = {
  'raw HTML': true,
  'line numbers': false,
  'formats to copy': true,
  'table of contents': false,
  dark: matchMedia('(prefers-color-scheme: dark)').matches,
};
const isOn = (name: keyof typeof switches) => switches[name];

function render(): void {
  const start = performance.now();
  const formats = isOn('formats to copy');
  QuenloMarkdownModel.texReset();
  content.innerHTML = QuenloMarkdownModel.markdownToHTML(source.value, {
    ...{ htmlTags: isOn('raw HTML'), lineNumbering: isOn('line numbers'), copyToClipboard: true, width: content.clientWidth },
    outMath: {
      include_mathml: formats,
      include_mathml_word: formats,
      include_asciimath: formats,
      include_latex: formats,
      include_tsv: formats,
    },
  });
  const contents = content.querySelector<HTMLElement>('.table-of-contents');
  if (contents && isOn('table of contents')) contents.style.display = 'block';
  element('time').textContent = `${(performance.now() - start).toFixed(1)} ms`;
  document.documentElement.dataset.theme = isOn('dark') ? 'dark' : 'light';
}

for (const name of Object.keys(switches) as (keyof typeof switches)[]) {
  const label = document.createElement('label');
  const box = Object.assign(document.createElement('input'), { type: 'checkbox', checked: switches[name] });
  box.addEventListener('change', () => {
    switches[name] = box.checked;
    render();
  });
  label.append(box, name);
  element('options').append(label);
}

QuenloMarkdownModel.loadMathEngine();
addContextMenuListeners();
installClipboardCopy();
source.value = localStorage.getItem(storageKey) || example;
source.addEventListener('input', () => {
  localStorage.setItem(storageKey, source.value);
  render();
});
render();
