import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';

import type { CoachingSession } from '../sessionRecords';

const RECENT_DAYS = 28;

/** A coach's schedule opens with the sessions from this day on. Earlier ones come when somebody looks for them. */
export const recentSince = (): LocalDate => addDaysIso(localToday(), -RECENT_DAYS);

export const isEarlier = ({ scheduledAt }: CoachingSession): boolean => scheduledAt < recentSince();

/** Where both have one, the newer answer holds. */
export function joinSessions(
  earlier: readonly CoachingSession[],
  newer: readonly CoachingSession[],
): readonly CoachingSession[] {
  const known = new Set(newer.map(({ id }) => id));
  return [...earlier.filter(({ id }) => !known.has(id)), ...newer];
}
