import type { Attempts } from './accounts/attempts';
import type { Broker } from './channels/broker';
import type { Change } from './channels/changes';
import type { Jobs } from './jobs/jobs';
import type { Store } from './store/store';

/** What the requests work with. */
export interface Context {
  store: Store;
  /** For all that is written and announced. */
  change: Change;
  broker: Pick<Broker, 'recheck'>;
  attempts: Attempts;
  /** For all that takes more than a few milliseconds. */
  jobs: Jobs;
}
