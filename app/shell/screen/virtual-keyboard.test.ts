// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { testRoot } from '../../root/test-root';
import { isVirtualKeyboardOpen } from './virtual-keyboard';

/** A phone of 1200 px with a note in the editor. The keyboard leaves 800 px of it. */
function phone({ keyboard = true, offsetTop = 0, cursor = 100, editing = true, other = false }) {
  document.body.innerHTML = '<div class="stick-to-top"></div><div class="editor"></div>';
  const viewport = { height: keyboard ? 800 : 1200, offsetTop };
  Object.defineProperty(window, 'visualViewport', { value: viewport, configurable: true });
  Object.defineProperty(window, 'screen', { value: { height: 1200 }, configurable: true });
  window.innerWidth = 412;
  const { root } = testRoot({ userName: 'ann' });
  const { screen, currentData } = root.uiStore;
  screen.setScreenWidth();
  currentData.setIsEditMode(editing);
  Object.assign(currentData, { noteEditor: other ? 'bob' : '' });
  root.editorUI.getCurrentCursorCoords = () => ({ top: cursor }) as never;
  const shown = () => {
    const [navbar, editor] = document.querySelectorAll<HTMLElement>('div');
    const bar = navbar.classList.contains('hidden') ? 'hidden' : 'shown';
    return `${bar} ${editor.style.marginTop} ${screen.editingNotificationPositionTop} ${screen.editorCmContentPaddingTop}`;
  };
  return { screen, viewport, shown };
}

test.each`
  situation                          | gives
  ${{ editing: false }}              | ${'shown 0px 8 18'}
  ${{ editing: false, other: true }} | ${'shown 0px 8 18'}
  ${{ keyboard: false }}             | ${'shown 0px 8 18'}
  ${{}}                              | ${'hidden 0px 74 66'}
  ${{ other: true }}                 | ${'hidden 0px 74 66'}
  ${{ offsetTop: 120 }}              | ${'hidden 120px 194 66'}
  ${{ offsetTop: 120, cursor: 700 }} | ${'hidden 0px 194 66'}
`('the navbar gives way to the text, with $situation: $gives', ({ situation, gives }) => {
  const { screen, shown } = phone(situation);
  screen.hideNabBarIfVirtualKeyboardIsOpen();
  expect(shown()).toBe(gives);
});

test('the text moves once for each time that the keyboard opens', () => {
  const { screen, viewport, shown } = phone({ offsetTop: 120 });
  screen.hideNabBarIfVirtualKeyboardIsOpen();
  viewport.offsetTop = 90;
  screen.hideNabBarIfVirtualKeyboardIsOpen();
  expect(shown()).toBe('hidden 120px 194 66');
});

test('events of one frame are handled together', () => {
  const { screen } = phone({});
  const frames = vi.spyOn(window, 'requestAnimationFrame').mockReturnValue(0);
  const event = { target: window.visualViewport } as unknown as Event;
  screen.viewportHandlerNativeApi(event);
  screen.viewportHandlerNativeApi(event);
  expect(frames).toHaveBeenCalledOnce();
});

test.each`
  device  | visible | open
  ${1000} | ${800}  | ${false}
  ${1101} | ${800}  | ${true}
`('$visible of $device px in sight: the keyboard is open, $open', ({ device, visible, open }) => {
  Object.defineProperty(window, 'visualViewport', { value: { height: visible }, configurable: true });
  Object.defineProperty(window, 'screen', { value: { height: device }, configurable: true });
  expect(isVirtualKeyboardOpen()).toBe(open);
});
