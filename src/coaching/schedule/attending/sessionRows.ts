import type { CoachingSession } from '../../sessionRecords';
import { byTime } from '../byTime';

export type SessionListRow = { key: string } & (
  | { kind: 'heading'; title: string }
  /** The next one, which stands out. */
  | { kind: 'next'; session: CoachingSession; isMain: boolean }
  | { kind: 'session'; session: CoachingSession; canJoin: boolean; isMain: boolean }
);

/** What is live, what comes next, what comes after it, and what is over. The row that `isMain` leads on. */
export function sessionRows(sessions: readonly CoachingSession[]): SessionListRow[] {
  const sorted = [...sessions].sort(byTime);
  const live = sorted.filter(({ status }) => status === 'live');
  const [next, ...later] = sorted.filter(({ status }) => status === 'upcoming');
  const past = sorted.filter(({ status }) => status !== 'live' && status !== 'upcoming').reverse();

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
