import { byTime, type CoachingSession } from '../../sessionRecords';
import { LATEST_PAST } from '../../sync/sessionPaths';

export type SessionListRow = { key: string } & (
  | { kind: 'heading'; title: string }
  /** The next one, which stands out. */
  | { kind: 'next'; session: CoachingSession; isMain: boolean }
  | { kind: 'session'; session: CoachingSession; canJoin: boolean; isMain: boolean }
);

const hasPassed = ({ status }: CoachingSession) => status !== 'live' && status !== 'upcoming';

/** As many as that have come, so there can be more. */
export const mayHaveEarlier = (sessions: readonly CoachingSession[]): boolean =>
  sessions.filter(hasPassed).length === LATEST_PAST;

/** What is newer of both holds. */
export function withEarlier(
  sessions: readonly CoachingSession[],
  earlier: readonly CoachingSession[] | null,
): readonly CoachingSession[] {
  const known = new Set(sessions.map(({ id }) => id));
  return [...sessions, ...(earlier ?? []).filter((session) => hasPassed(session) && !known.has(session.id))];
}

/** What is live, what comes next, what comes after it, and what is over. The row that `isMain` leads on. */
export function sessionRows(sessions: readonly CoachingSession[]): SessionListRow[] {
  const sorted = [...sessions].sort(byTime);
  const live = sorted.filter(({ status }) => status === 'live');
  const [next, ...later] = sorted.filter(({ status }) => status === 'upcoming');
  const past = sorted.filter(hasPassed).reverse();

  const group = (title: string, members: readonly CoachingSession[], canJoin: boolean): SessionListRow[] =>
    members.length === 0
      ? []
      : [
          { key: title, kind: 'heading', title },
          ...members.map((session): SessionListRow => ({
            key: session.id,
            kind: 'session',
            session,
            canJoin,
            isMain: session === live[0],
          })),
        ];

  return [
    ...group('LIVE NOW', live, true),
    ...(next ? [{ key: next.id, kind: 'next', session: next, isMain: live.length === 0 } as const] : []),
    ...group('UPCOMING', later, true),
    ...group('PAST', past, false),
  ];
}
