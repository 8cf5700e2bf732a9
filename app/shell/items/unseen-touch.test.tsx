// @vitest-environment jsdom
import { cleanup, createEvent, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useUnseenTouch } from './unseen-touch';

afterEach(cleanup);
const act = vi.fn();

const Item = ({ opacity }: { opacity: number }) => (
  <div>
    {/* biome-ignore lint/a11y/useValidAnchor: as the items of the lists are. */}
    <a href="#item" onClick={() => act('item')}>
      item
    </a>
    <span style={{ opacity }} {...useUnseenTouch()}>
      <button type="button" onClick={() => act('control')}>
        control
      </button>
    </span>
  </div>
);

test.each`
  by         | opacity | clicks | acts
  ${'touch'} | ${0}    | ${1}   | ${'item'}
  ${'touch'} | ${1}    | ${1}   | ${'control'}
  ${'mouse'} | ${0}    | ${1}   | ${'control'}
  ${'touch'} | ${0}    | ${0}   | ${'control'}
`('$by on a control of opacity $opacity, $clicks clicks: $acts', ({ by, opacity, clicks, acts }) => {
  render(<Item opacity={opacity} />);
  const control = screen.getByText('control');
  const press = createEvent.pointerDown(control);
  Object.defineProperty(press, 'pointerType', { value: by });
  fireEvent(control, press);
  fireEvent.click(control, { detail: clicks });
  expect(act.mock.calls).toEqual([[acts]]);
  act.mockClear();
});
