import { EventEmitter } from 'node:events';

import { now } from './clock';
import type { Data } from './data';
import { defineTable } from './table';

/** Remembered for as long as their refresh tokens would hold. */
interface EndedSession {
  id: string;
  session: string;
  endedAt: string;
}

const endedSessions = defineTable<EndedSession>('endedSessions', String);
export const LONGEST_SESSION_DAYS = 90;

const endings = new WeakMap<Data, EventEmitter>();

function endingsOf(data: Data): EventEmitter {
  const known = endings.get(data) ?? new EventEmitter().setMaxListeners(0);
  endings.set(data, known);
  return known;
}

/** For what stays open during a sign-in and must not outlast it. Gives a function that takes it back. */
export function whenSessionEnds(data: Data, session: string, end: () => void): () => void {
  const ending = endingsOf(data).once(session, end);
  return () => void ending.off(session, end);
}

export const hasEnded = (data: Data, session: string): boolean =>
  data.table(endedSessions).having('session', session).length > 0;

/** Somebody signed out on one of their devices. */
export function endSession(data: Data, session: string): void {
  const table = data.table(endedSessions);
  const oldest = new Date(Date.now() - LONGEST_SESSION_DAYS * 24 * 60 * 60 * 1000).toISOString();
  for (const { endedAt, id } of table.all()) if (endedAt < oldest) table.remove(id);
  if (!hasEnded(data, session)) table.insert({ session, endedAt: now() });
  endingsOf(data).emit(session);
}
