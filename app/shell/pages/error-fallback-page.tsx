import { SUPPORT_ADDRESS } from '../../core/config';
import { BackHome, ResultPage } from './result-page';

export const ErrorFallbackPage = () => (
  <ResultPage title="Sorry, something went wrong." way={<BackHome reload />}>
    There was an unexpected error, we have been notified and will try to fix it as soon as possible.
    <br />
    In the meantime please try again or contact us at <a href={`mailto:${SUPPORT_ADDRESS}`}>{SUPPORT_ADDRESS}</a>
  </ResultPage>
);
