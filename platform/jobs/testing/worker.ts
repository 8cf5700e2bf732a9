import { answer } from '../answer';

export type Asked = 'pid' | 'throw' | 'hang' | 'crash' | 'count' | { bytes: Uint8Array };

answer<Asked, unknown, number>(async (asked, tell) => {
  if (typeof asked === 'object') return asked.bytes.toReversed();
  if (asked === 'throw') throw new Error('That went wrong.');
  if (asked === 'crash') process.kill(process.pid, 'SIGKILL');
  if (asked === 'hang') for (;;);
  if (asked === 'count') for (const news of [1, 2, 3]) tell(news);
  return process.pid;
});
