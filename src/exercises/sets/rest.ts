export interface Rest {
  /** The full length of the rest, with every extension. */
  durationSec: number;
  /** When the rest began, in epoch milliseconds. */
  triggeredAt: number;
}

export const remainingRestSeconds = ({ durationSec, triggeredAt }: Rest, now = Date.now()): number =>
  Math.max(0, durationSec - Math.floor((now - triggeredAt) / 1000));
