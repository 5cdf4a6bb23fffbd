import { registerOutboxHandler } from './handlers';
import type { EnqueueResult, OutboxEntry, OutboxHandler } from './records';
import { isGivenUp } from './rules';
import { waitingActions } from './state';
import { enqueueAction } from './store';

/** How a queued action changes what a store shows. */
export interface ActionLayer<State, Payload = unknown, Answer = unknown> {
  kind: string;
  /**
   * What the user sees while the server isn't known to have it. Pure: it runs again over every later answer, after a
   * restart and in other tabs, also over one that knows of it already. So it says how things are afterwards ("liked, by
   * one more unless it was"), never by how much they change.
   */
  change(shown: State, payload: Payload, entry: OutboxEntry<Payload>): State;
  /** Brings the server's answer into what it is known to have; it may run again over an answer that has it already. */
  reconcile(saved: State, answer: Answer, payload: Payload, entry: OutboxEntry<Payload>): State;
}

type Optional<Type, Key extends keyof Type> = Omit<Type, Key> & Partial<Pick<Type, Key>>;

/** Without `reconcile` the change itself is what the server has once it is done. */
interface Change<State, Payload, Answer> extends Optional<
  Omit<ActionLayer<State, Payload, Answer>, 'kind'>,
  'reconcile'
> {
  /** What shows of one that was refused and kept, see `keepsRefused`: nothing, unless told otherwise. */
  refused?: ActionLayer<State, Payload, Answer>['change'];
}

type Sending<Payload, Answer> = Omit<OutboxHandler<Payload, Answer>, 'reconcile' | 'onGiveUp'>;

/** Call it to queue the action. It shows at once, and resolves when the device keeps it. */
export interface QueuedAction<Payload, State, Answer> extends ActionLayer<State, Payload, Answer> {
  (payload: Payload): Promise<EnqueueResult>;
  /** Those that the server isn't known to have, oldest first; without what it has refused. */
  waiting(): readonly OutboxEntry<Payload>[];
  /** Those that were refused and kept, oldest first. */
  refused(): readonly OutboxEntry<Payload>[];
}

const layer = <State, Payload, Answer>(
  kind: string,
  { change, refused = (shown) => shown, reconcile }: Change<State, Payload, Answer>,
): ActionLayer<State, Payload, Answer> => ({
  kind,
  change: (shown, payload, entry) => (isGivenUp(entry) ? refused : change)(shown, payload, entry),
  reconcile: reconcile ?? ((saved, _, payload, entry) => change(saved, payload, entry)),
});

/**
 * A write that must reach the server, now or later. Give it to the store's `createEditedCopy`, which lays it over
 * whatever the server answers until that has it. One that fails is left out, so there is nothing to undo.
 */
export function defineAction<Payload, State, Answer = void>(
  kind: string,
  { change, refused, reconcile, ...sending }: Change<State, Payload, Answer> & Sending<Payload, Answer>,
): QueuedAction<Payload, State, Answer> {
  registerOutboxHandler<Payload, Answer>(kind, sending);
  const own = () => waitingActions().filter((entry): entry is OutboxEntry<Payload> => entry.kind === kind);
  const queue = (payload: Payload) => enqueueAction(kind, payload);
  return Object.assign(queue, layer(kind, { change, refused, reconcile }), {
    waiting: () => own().filter((entry) => !isGivenUp(entry)),
    refused: () => own().filter(isGivenUp),
  });
}

/** The same action in another store, which shows it too. */
export const alsoChanges = <State, Payload, Answer>(
  action: Pick<QueuedAction<Payload, never, Answer>, 'kind'>,
  change: Change<State, Payload, Answer>,
): ActionLayer<State, Payload, Answer> => layer(action.kind, change);
