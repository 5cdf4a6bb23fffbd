import type { CoachingSession } from '../sessionRecords';

/** The session that takes place now, or else the next one. */
export function currentSession(sessions: readonly CoachingSession[]): CoachingSession | undefined {
  const live = sessions.find(({ status }) => status === 'live');
  if (live) return live;
  return sessions
    .filter(({ status }) => status === 'upcoming')
    .reduce<CoachingSession | undefined>(
      (first, session) => (first && first.scheduledAt <= session.scheduledAt ? first : session),
      undefined,
    );
}
