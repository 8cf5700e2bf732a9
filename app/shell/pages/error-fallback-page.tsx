import { SUPPORT_ADDRESS } from '../../core/config';
import { BackHome, ResultPage } from './result-page';

export const ErrorFallbackPage = () => (
  <ResultPage title="Sorry, something went wrong." way={<BackHome reload />}>
    We have been told about it. If it happens again, please contact <a href={`mailto:${SUPPORT_ADDRESS}`}>{SUPPORT_ADDRESS}</a>.
  </ResultPage>
);
