import { lifecycle } from '@/native/lifecycle';
import { tabs } from '@/native/tabs';

import { getIsOnline, refreshConnectivity, subscribeConnectivity } from '../connectivity';
import { secureRandomUuid } from '../installation';
import { getActiveViewerScope, rememberViewer } from '../session/viewer';
import { registerViewerFollower } from '../session/viewerCaches';
import { asideUnder } from './asideUnder';
import { outboxHandlerOf } from './handlers';
import { createOutbox } from './outbox';
import type { EnqueueResult } from './records';
import { noteAsked, noteDone, noteState, noteTaken, useSocialOutbox } from './state';
import { clientIdOf, loadOutboxEntries, saveOutboxEntries } from './storage';
import { systemClock } from './time';

export { usePendingActionCount, useSocialOutbox } from './state';

const LONGEST_CHECK_MS = 1_500;

const reloadListeners = new Set<() => void>();

function tellReloadListeners(): void {
  for (const listener of [...reloadListeners]) {
    try {
      listener();
    } catch (error) {
      console.warn('[social-outbox] reload listener threw', error);
    }
  }
}

function newId(): string {
  try {
    return secureRandomUuid();
  } catch {
    return `ob_${Date.now()}_${Math.random().toString(36).slice(2)}`;
  }
}

const outbox = createOutbox({
  clock: systemClock,
  storage: { load: loadOutboxEntries, save: saveOutboxEntries },
  aside: asideUnder('@trenix/unwritten-actions/v1:'),
  tabs,
  newId,
  activeViewer: getActiveViewerScope,
  rememberViewer,
  isOnline: getIsOnline,
  handlerOf: outboxHandlerOf,
  show: noteState,
  onLateRead: tellReloadListeners,
  onAsked: noteAsked,
  onTaken: noteTaken,
  onDone: noteDone,
});

let isFollowing = false;
/** From the first action on: somebody may tap and leave while the app still starts. */
function followClosing(): void {
  if (isFollowing) return;
  isFollowing = true;
  lifecycle.subscribe((state) => outbox.followClosing(state !== 'active'));
}

/**
 * Queues a write that must reach the server, now or later. Change what the screen shows first. Resolves once the device
 * keeps the action; rejects when nobody has registered its kind.
 */
export function enqueueAction(kind: string, payload: unknown): Promise<EnqueueResult> {
  followClosing();
  return outbox.enqueue(kind, payload);
}

/** Resolves once `useSocialOutbox` holds what waits for the active viewer. */
export const ensureOutboxLoaded = (): Promise<void> => outbox.open();

// Sending begins later. But what was made here has to show as soon as what the device keeps of the server's answers:
// until then a meal that waits would look lost.
registerViewerFollower(ensureOutboxLoaded);

/** Sends what waits, unless that is under way or the device is offline. Never rejects. */
export const flushOutbox = (): Promise<void> => outbox.flush();

/** Sends a failed action again, also one that was given up. */
export const tryActionAgain = (entryId: string): Promise<unknown> => outbox.tryAgain(entryId);

/** Drops what was given up. Ask the person first: nobody has what they made but this device. */
export const discardFailedAction = (entryId: string): Promise<unknown> => outbox.cancel(entryId);

/**
 * For something made on the device that is deleted before it was sent. False when it is on its way or has left: wait
 * for its `reconcile` then, and delete it on the server.
 */
export const tryCancelUnsentCreate = (entryId: string): Promise<boolean> => outbox.cancel(entryId);

/** Follows the session, which calls this whenever it starts, is confirmed or ends. */
export async function reloadOutboxForViewer(): Promise<void> {
  await outbox.open();
  tellReloadListeners();
  void outbox.resume();
}

/**
 * The listener is called when the waiting actions of an account are there, and again whenever its session is confirmed:
 * the place to show what was made on the device and has yet to be sent. Gives a function that removes it.
 */
export function onOutboxReloaded(listener: () => void): () => void {
  reloadListeners.add(listener);
  return () => void reloadListeners.delete(listener);
}

/** The folders of staged media that the active viewer's actions need. */
export const getQueuedStagingIds = (): string[] =>
  useSocialOutbox.getState().entries.flatMap(({ payload }) => clientIdOf(payload) ?? []);

/** Of several tabs, one sends for all. */
export const leadsOutbox = (): boolean => outbox.isLeading();

/** Call it when all handlers are registered. Gives a function that ends the sending. */
export function startOutboxAutoFlush(): () => void {
  followClosing();
  const stopListening = [
    subscribeConnectivity((online) => {
      if (online) void outbox.resume();
    }),
    lifecycle.subscribe((state) => {
      if (state === 'active') void outbox.resume();
    }),
  ];
  let isOver = false;
  // Until the device has told, it counts as online, and what waits would be sent in vain.
  const told = new Promise((resolve) => setTimeout(resolve, LONGEST_CHECK_MS));
  void Promise.race([refreshConnectivity(), told]).then(() => {
    if (!isOver) outbox.start();
  });
  return () => {
    isOver = true;
    for (const stop of stopListening) stop();
    outbox.stop();
  };
}
