import { Button } from '../../kit';
import { ResultPage } from './result-page';

export const ServerUnreachablePage = () => (
  <ResultPage title="The server can't be reached." way={<Button onClick={() => location.reload()}>Try again</Button>}>
    You are still signed in, and your notes are safe. Please try again in a moment.
  </ResultPage>
);
