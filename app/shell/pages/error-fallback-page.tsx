import { SUPPORT_ADDRESS } from '../../core/config';
import { ResultPage } from './result-page';

export const ErrorFallbackPage = () => (
  <ResultPage title="Sorry, something went wrong." reload>
    We have been told about it. If it happens again, please contact <a href={`mailto:${SUPPORT_ADDRESS}`}>{SUPPORT_ADDRESS}</a>.
  </ResultPage>
);
