/** One frame of the socket. `type` says what the others are. */
export type Frame = { type: string } & Record<string, unknown>;

type Hear = (frame: Frame) => void;

/** Whoever listens to what happens to them: open sockets, and people who live in the service itself. */
const listeners = new Map<number, Set<Hear>>();

/** Gives a function that ends it. */
export function listenFor(personId: number, hear: Hear): () => void {
  const own = listeners.get(personId) ?? new Set<Hear>();
  listeners.set(personId, own.add(hear));
  return () => void own.delete(hear);
}

export const isListening = (personId: number): boolean => (listeners.get(personId)?.size ?? 0) > 0;

/** `frameFor` makes the frame as this person sees it. */
export function tell(personIds: readonly number[], frameFor: (personId: number) => Frame): void {
  for (const id of personIds) for (const hear of [...(listeners.get(id) ?? [])]) hear(frameFor(id));
}
