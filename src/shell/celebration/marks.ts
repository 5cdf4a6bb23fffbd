import { inTurn } from '@/core/inTurn';
import { keyValue } from '@/native/keyValue';

/** Lengths of a streak, in days, that are worth a celebration. */
export const STREAK_MILESTONES = [7, 14, 30, 50, 100, 200, 365] as const;

/**
 * True the first time this device is asked about a moment, whoever is signed in, and false ever after. Where it can't
 * be remembered it is false as well, since the moment would be celebrated again and again.
 */
export async function celebrateOnce(id: string): Promise<boolean> {
  const key = `celebrated:${id}`;
  try {
    return await inTurn(key, async () => {
      if (await keyValue.getItem(key)) return false;
      await keyValue.setItem(key, new Date().toISOString());
      return true;
    });
  } catch {
    return false;
  }
}

/** The milestone to celebrate now. Those below it are marked too: nobody celebrates 7 days after 30. */
export async function streakMilestoneToCelebrate(days: number): Promise<number | null> {
  let newest: number | null = null;
  for (const milestone of STREAK_MILESTONES.filter((reached) => reached <= days)) {
    newest = (await celebrateOnce(`streak-${milestone}`)) ? milestone : null;
  }
  return newest;
}

/** The level to celebrate now. The one that somebody has when this device first sees them is none. */
export async function levelUpToCelebrate(level: number, username: string): Promise<number | null> {
  if (!username) return null;
  const key = `levelup.lastSeen:${username}`;
  try {
    return await inTurn(key, async () => {
      const stored = await keyValue.getItem(key);
      if (stored !== null && level <= (Number.parseInt(stored, 10) || 0)) return null;
      await keyValue.setItem(key, String(level));
      return stored === null ? null : level;
    });
  } catch {
    return null;
  }
}
