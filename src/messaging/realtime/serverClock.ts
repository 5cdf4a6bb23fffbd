/** By how much the phone's clock is ahead of the server's: some run minutes off. 0 until a message has told. */
let aheadMs = 0;

/** For a message that has just been sent, and came straight away. */
export function compareClocks(createdAt: string): void {
  const ahead = Date.now() - Date.parse(createdAt);
  if (Number.isFinite(ahead)) aheadMs = ahead;
}

/** When the phone's own clock showed it. */
export const byPhoneClock = (serverTime: number): number => serverTime + aheadMs;
