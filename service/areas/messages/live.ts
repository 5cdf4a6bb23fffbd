import type { Data } from '../../data';
import { conversationsOf } from './records';

/** One frame of the socket. `type` says what the others are. */
export type Frame = { type: string } & Record<string, unknown>;

type Hear = (frame: Frame) => void;

/** Whoever listens to what happens to them: open sockets, and people who live in the service itself. */
const listeners = new WeakMap<Data, Map<number, Set<Hear>>>();

function listenersOf(data: Data, personId: number): Set<Hear> {
  const all = listeners.get(data) ?? new Map<number, Set<Hear>>();
  listeners.set(data, all);
  const own = all.get(personId) ?? new Set<Hear>();
  all.set(personId, own);
  return own;
}

/** Whom somebody talks with sees that they are there, as long as anything of theirs listens. */
function tellPresence(data: Data, personId: number, type: 'presence.online' | 'presence.offline'): void {
  const contacts = new Set(conversationsOf(data, personId).flatMap(({ memberIds }) => memberIds));
  contacts.delete(personId);
  tell(data, [...contacts], () => ({ type, userId: personId }));
}

/** Gives a function that ends it. */
export function listenFor(data: Data, personId: number, hear: Hear): () => void {
  const own = listenersOf(data, personId);
  own.add(hear);
  if (own.size === 1) tellPresence(data, personId, 'presence.online');
  return () => {
    if (own.delete(hear) && own.size === 0) tellPresence(data, personId, 'presence.offline');
  };
}

export const isListening = (data: Data, personId: number): boolean => listenersOf(data, personId).size > 0;

/** `frameFor` makes the frame as this person sees it. */
export function tell(data: Data, personIds: readonly number[], frameFor: (personId: number) => Frame): void {
  for (const id of personIds) {
    const own = [...listenersOf(data, id)];
    if (own.length === 0) continue;
    const frame = frameFor(id);
    for (const hear of own) hear(frame);
  }
}
