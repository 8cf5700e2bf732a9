import type { Attempts } from './accounts/attempts';
import type { Broker } from './channels/broker';
import type { Change } from './channels/changes';
import type { Store } from './store/store';

/** What the requests work with. */
export interface Context {
  store: Store;
  /** For all that is written and announced. */
  change: Change;
  broker: Pick<Broker, 'recheck'>;
  attempts: Attempts;
}
