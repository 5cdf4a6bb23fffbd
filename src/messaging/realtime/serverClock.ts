/** By how much the phone's clock is ahead of the server's: some run minutes off. 0 until somebody has told. */
let aheadMs = 0;

/** An answer's date has whole seconds, and may have been on its way for a while. */
const ROUGH_MS = 10_000;

const aheadOf = (serverTime: string | undefined): number => Date.now() - Date.parse(serverTime ?? '');

/** For a message that has just been sent, and came straight away. */
export function compareClocks(createdAt: string): void {
  const ahead = aheadOf(createdAt);
  if (Number.isFinite(ahead)) aheadMs = ahead;
}

/** For the date of an answer. What a message has told stays, unless it is far off. */
export function compareClocksRoughly(date: string | undefined): void {
  const ahead = aheadOf(date);
  if (Math.abs(ahead - aheadMs) > ROUGH_MS) aheadMs = ahead;
}

/** When the phone's own clock showed it. */
export const byPhoneClock = (serverTime: number): number => serverTime + aheadMs;
