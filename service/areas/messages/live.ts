import type { Data } from '../../data';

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

/** Gives a function that ends it. */
export function listenFor(data: Data, personId: number, hear: Hear): () => void {
  const own = listenersOf(data, personId);
  own.add(hear);
  return () => void own.delete(hear);
}

export const isListening = (data: Data, personId: number): boolean => listenersOf(data, personId).size > 0;

/** `frameFor` makes the frame as this person sees it. */
export function tell(data: Data, personIds: readonly number[], frameFor: (personId: number) => Frame): void {
  for (const id of personIds) for (const hear of [...listenersOf(data, id)]) hear(frameFor(id));
}
