import { useMemo } from 'react';

import { createAccountStore } from '../accountStore';
import { getActiveViewerScope, type ViewerScope } from '../session/viewer';
import type { OutboxEntry } from './records';
import { isGivenUp } from './rules';

export interface OutboxState {
  /** In the order in which they were added. */
  entries: readonly OutboxEntry[];
  viewer: ViewerScope;
  /** Actions are being sent. */
  flushing: boolean;
  /** False while some live only in memory, because the device has no room for them or fails otherwise. */
  isKept: boolean;
}

interface Asked {
  /** Asked for in this tab a moment ago; the queue hasn't got them yet. */
  asked: readonly OutboxEntry[];
}

/** What waits for the server. Only the queue writes it; it stands apart so that a banner needn't load the queue. */
export const useSocialOutbox = createAccountStore<OutboxState & Asked, object>(
  { entries: [], viewer: getActiveViewerScope(), flushing: false, isKept: true, asked: [] },
  () => ({}),
);

export const usePendingActionCount = (): number =>
  useSocialOutbox(({ entries }) => entries.filter((entry) => !isGivenUp(entry)).length);

/** What the viewer made and the queue gave up, oldest first. `FailedNotice` shows one. */
export function useFailedActions(kind: string): readonly OutboxEntry[] {
  const entries = useSocialOutbox((store) => store.entries);
  return useMemo(() => entries.filter((entry) => entry.kind === kind && isGivenUp(entry)), [entries, kind]);
}

/** What the viewer asked for and the server isn't known to have, oldest first; with what was given up. */
export const waitingActions = ({ entries, asked } = useSocialOutbox.getState()): readonly OutboxEntry[] =>
  asked.length > 0 ? [...entries, ...asked] : entries;

/**
 * The queue takes actions in the order in which they were asked for. So an earlier one that it doesn't have was replaced
 * by a newer one, and must not show again while the device is still storing that.
 */
export const noteState = (state: OutboxState): void =>
  useSocialOutbox.setState(({ asked }) => {
    const lastTaken = asked.findLastIndex(({ id }) => state.entries.some((entry) => entry.id === id));
    return { ...state, asked: lastTaken < 0 ? asked : asked.slice(lastTaken + 1) };
  });

export const noteAsked = (entry: OutboxEntry): void =>
  useSocialOutbox.setState(({ asked }) => ({ asked: [...asked, entry] }));

export const noteTaken = (id: string): void =>
  useSocialOutbox.setState(({ asked }) => ({ asked: asked.filter((entry) => entry.id !== id) }));

type HearDone = (entry: OutboxEntry, result: unknown) => void;
const hearers = new Set<HearDone>();

/** `hear` is called when the server has done an action of the viewer. Gives a function that ends it. */
export function onActionDone(hear: HearDone): () => void {
  hearers.add(hear);
  return () => void hearers.delete(hear);
}

export function noteDone(entry: OutboxEntry, result: unknown): void {
  for (const hear of [...hearers]) hear(entry, result);
}
