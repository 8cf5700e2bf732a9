import { sleep } from '../../core/util/sleep';
import { waitAfter } from './patience';

/** Fetches keys until all are there: at once the first time. One renewal at a time, however many channels the broker refused. */
export class KeyRenewal {
  private renewals = 0;
  private isUnderWay = false;

  /** `fetchKeys` must not reject. */
  constructor(
    private readonly areMissing: () => boolean,
    private readonly fetchKeys: () => Promise<unknown>,
  ) {}

  /** False when the renewal that is under way will bring these keys too. */
  begin(): boolean {
    if (this.isUnderWay) return false;
    this.renew();
    return true;
  }
  private async renew() {
    this.isUnderWay = true;
    while (this.areMissing()) {
      await sleep(waitAfter(this.renewals++));
      // A new connection may have brought them meanwhile.
      if (this.areMissing()) await this.fetchKeys();
    }
    this.isUnderWay = false;
  }
  /** A message came: the keys are good. */
  succeed() {
    if (!this.isUnderWay) this.renewals = 0;
  }
}
