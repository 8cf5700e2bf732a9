const LONGEST_WAIT_MS = 60_000;

/** Refused at once the first time, then after 1 s, 2 s, 4 s and so on: the broker may refuse for hours. */
export const waitBeforeRenewal = (refusalsBefore: number): number =>
  refusalsBefore === 0 ? 0 : Math.min(1000 * 2 ** (refusalsBefore - 1), LONGEST_WAIT_MS);

/** Fetches keys anew when the broker refuses them: one renewal at a time, however many channels were refused. */
export class KeyRenewal {
  private refusals = 0;
  private isUnderWay = false;

  /** False when the renewal that is under way will mend this refusal too. */
  begin(renew: () => Promise<unknown>): boolean {
    if (this.isUnderWay) return false;
    this.isUnderWay = true;
    setTimeout(
      () => {
        renew().finally(() => {
          this.isUnderWay = false;
        });
      },
      waitBeforeRenewal(this.refusals++),
    );
    return true;
  }
  /** A message came: the keys are good. */
  succeed() {
    this.refusals = 0;
  }
}
