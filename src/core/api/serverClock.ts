/** By how much the phone's clock is ahead of the server's: some are minutes off. */
let aheadMs = 0;

/**
 * `written` is when the server wrote an answer, to the second: after the phone had asked and before it had the answer.
 * Only a difference that can't come from a slow line counts.
 */
export function compareClocks(written: string | undefined, askedAt: number, answeredAt: number): void {
  const second = Date.parse(written ?? '');
  if (Number.isNaN(second)) return;
  aheadMs = Math.min(Math.max(aheadMs, askedAt - second - 1000), answeredAt - second);
}

/** When the phone's own clock showed a time of the server's, in epoch milliseconds. */
export const byPhoneClock = (serverTime: number): number => serverTime + aheadMs;

/** What the server's clock shows now. */
export const serverNow = (): number => Date.now() - aheadMs;
