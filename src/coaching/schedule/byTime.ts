import type { CoachingSession } from '../sessionRecords';

/** For `sort`: the earliest first. */
export const byTime = (a: CoachingSession, b: CoachingSession): number =>
  a.scheduledAt < b.scheduledAt ? -1 : Number(a.scheduledAt > b.scheduledAt);
