// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { i18nReady } from 'locales';
import { afterEach, beforeAll, expect, test } from 'vitest';
import { RootStoreContext } from '../../core/use-stores';
import { refusal, testRoot } from '../../root/test-root';
import { ContactForm } from './contact-form';
import '../../kit/testing/resize-observer';

beforeAll(() => i18nReady);
afterEach(cleanup);
const asksToStay = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }));

test('a letter stays until it has arrived, and the browser asks before the page goes with it', async () => {
  const { root, server } = testRoot({ userName: 'ann' });
  const answers = [refusal(503), {}];
  server.on('POST /v1/user/feedback', () => answers.shift());
  render(
    <RootStoreContext value={root}>
      <ContactForm />
    </RootStoreContext>,
  );
  fireEvent.mouseDown(screen.getByRole('combobox'));
  fireEvent.click(await screen.findByText('General'));
  expect(asksToStay()).toBe(false);
  fireEvent.change(screen.getByLabelText('Message*'), { target: { value: 'It hums.' } });
  const send = () => fireEvent.click(screen.getByRole('button', { name: 'Submit' }));
  send();
  await expect.poll(() => root.errors.isServerError).toBe(true);
  await expect.poll(() => root.feedback.sending).toBe(false);
  expect(asksToStay()).toBe(true);
  send();
  await screen.findByText('Thanks for your feedback');
  expect([asksToStay(), server.sent('POST /v1/user/feedback').map(({ body }) => (body as FormData).get('text'))]).toEqual([
    false,
    ['It hums.', 'It hums.'],
  ]);
});
