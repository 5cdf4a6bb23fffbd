import { EventEmitter } from 'node:events';

import type { Data } from './data';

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

/** Somebody signed out on one of their devices. */
export const endSession = (data: Data, session: string): void => void endingsOf(data).emit(session);
