// At most one messaging device is ready at any time. Every preparation and every sign-out starts a new generation, and
// work of an older one may neither keep nor return anything.
import { tabs } from '@/native/tabs';

import { MessageE2eeError, STATE_INACTIVE } from './errors';
import type { MessageE2eeState } from './types';

interface Preparation {
  state: Promise<MessageE2eeState>;
}

let generation = 0;
let stateUser: number | undefined;
let current: Preparation | undefined;
const forgetters = new Set<() => void>();

/** For what a module remembers of the signed-in user: `forget` runs when the session ends. */
export function onDeactivation(forget: () => void): void {
  forgetters.add(forget);
}

/** A map that is empty again once the session ends. */
export function createSessionMap<Key, Value>(): Map<Key, Value> {
  const map = new Map<Key, Value>();
  onDeactivation(() => map.clear());
  return map;
}

/**
 * Shares work that must not run twice at once for the same user, or whatever the key names. Work left over from an ended
 * session takes nothing away from newer work.
 */
export function createFlights<Result, Key = number>() {
  const running = createSessionMap<Key, Promise<Result>>();
  return {
    get: (key: Key) => running.get(key),
    share(key: Key, work: () => Promise<Result>): Promise<Result> {
      const known = running.get(key);
      if (known) return known;
      const flight = work().finally(() => {
        if (running.get(key) === flight) running.delete(key);
      });
      running.set(key, flight);
      return flight;
    },
  };
}

/** The user's preparation, begun with `prepare` unless there is one. */
export function currentState(
  userId: number,
  prepare: (generation: number) => Promise<MessageE2eeState>,
): Promise<MessageE2eeState> {
  if (current && stateUser === userId) return current.state;
  if (stateUser !== undefined && stateUser !== userId) resetMessageE2eeMemory();
  generation += 1;
  const begun: Preparation = { state: prepare(generation) };
  current = begun;
  stateUser = userId;
  begun.state.catch(() => {
    if (current === begun) current = undefined;
  });
  return begun.state;
}

export const isCurrentMessageState = (state: MessageE2eeState): boolean =>
  state.generation === generation && state.userId === stateUser;

/** Ask it after every wait, before anything is kept or returned. */
export function assertCurrentMessageState(state: MessageE2eeState): void {
  if (isCurrentMessageState(state)) return;
  throw new MessageE2eeError('This encrypted-messaging operation belongs to a signed-out session.', STATE_INACTIVE);
}

async function closeWhenReady({ state }: Preparation): Promise<void> {
  const ready = await state.catch(() => undefined);
  await ready?.olm.close();
}

/** Ends the session in memory; stored keys stay. Resolves when its engine is closed. */
export async function deactivateMessageE2eeMemory(): Promise<void> {
  const ended = current;
  generation += 1;
  current = undefined;
  stateUser = undefined;
  for (const forget of forgetters) forget();
  if (ended) await closeWhenReady(ended);
}

export function resetMessageE2eeMemory(): void {
  deactivateMessageE2eeMemory().catch(() => {});
}

const TOPIC = 'message-device';

/** The user's device has another id or identity: the other tabs prepare it anew when they need it next. */
export const tellOtherTabs = (userId: number): void => tabs.tell(TOPIC, userId);

tabs.listen(TOPIC, (userId) => {
  if (userId === stateUser) resetMessageE2eeMemory();
});
