import { reasonOf } from '../api/apiError';
import { isEndedBySession, isForeignAnswer, isUnanswered, stopOthers, type ApiRequestError } from '../api/apiRequest';
import type { ViewerScope } from '../session/viewer';
import type { OutboxEntry, OutboxHandler } from './records';
import {
  attemptsAfter,
  comesBefore,
  findNewerTap,
  giveUp,
  HTTP,
  isExhausted,
  isGivenUp,
  isRetryableSendFailure,
  isServerAway,
  markFailed,
  markSending,
  nextSendableEntry,
  nextWakeAt,
  removeEntry,
  removeRefused,
  requeue,
} from './rules';
import { withinTime, type Clock } from './time';
import type { ViewerList } from './viewerList';

export type Outcome = { result: unknown } | { error: unknown };

export interface SenderSurroundings {
  clock: Clock;
  activeViewer(): ViewerScope;
  /** See `rememberViewer` of core/session/viewer. */
  rememberViewer(): () => boolean;
  isOnline(): boolean;
  handlerOf(kind: string): OutboxHandler | undefined;
}

interface SenderListeners {
  /** Whether the list is the active viewer's, and this tab is the one that sends. */
  isActive(list: ViewerList): boolean;
  /** A pass over the list has begun or ended. */
  onFlushing(list: ViewerList): void;
  /** The action is about to leave the list. `isOvertaken` by a newer tap, which its owner shows already. */
  onOutcome(viewer: ViewerScope, entry: OutboxEntry, outcome: Outcome, isOvertaken: boolean): void;
}

/** Each lane sends one action at a time, and neither waits for the other. */
const LANES = ['words', 'files'] as const;
type Lane = (typeof LANES)[number];

/** Generous, since a request that is given up too early may arrive all the same. */
export const SEND_LIMIT_MS: Record<Lane, number> = { words: 120_000, files: 20 * 60_000 };
/** After a session that had ended broke off a pass. */
const SESSION_PAUSE_MS = 30_000;

function statusOf(error: unknown): number | undefined {
  const status = (error as Partial<ApiRequestError> | null | undefined)?.response?.status;
  return typeof status === 'number' ? status : undefined;
}

function describe(error: unknown): string {
  const status = statusOf(error);
  if (status !== undefined) return HTTP + status;
  return error instanceof Error ? error.message : 'network error';
}

const reasonFor = (error: unknown): string => reasonOf(error, 'The server did not accept this.');

/** Sends the active viewer's actions. */
export function createSender(around: SenderSurroundings & SenderListeners) {
  const { clock, isActive, isOnline, handlerOf } = around;
  const flushing: Record<Lane, Set<ViewerList>> = { words: new Set(), files: new Set() };
  const isFlushing = (list: ViewerList) => LANES.some((lane) => flushing[lane].has(list));
  /** Ids of actions that met a session that had ended. They wait until it is confirmed or the device comes back. */
  const held = new Set<string>();
  const unknownKinds = new Set<string>();
  let cancelWake = () => {};

  /** Undefined while nobody knows how to send the action: what a newer version of the app has queued stays for that one. */
  function laneOf({ kind }: OutboxEntry): Lane | undefined {
    const handler = handlerOf(kind);
    if (handler) return handler.carriesFiles ? 'files' : 'words';
    if (!unknownKinds.has(kind)) console.warn('[social-outbox] no handler yet for', kind, '— deferring');
    unknownKinds.add(kind);
    return undefined;
  }

  const subjectOf = ({ kind, payload }: OutboxEntry) => handlerOf(kind)?.subject?.(payload);

  /** An older action with the same subject is still to be sent. */
  function hasToWait(list: ViewerList, entry: OutboxEntry): boolean {
    const subject = subjectOf(entry);
    if (subject === undefined) return false;
    const entries = list.entries();
    return entries.some((other) => comesBefore(other, entry) && !isGivenUp(other) && subjectOf(other) === subject);
  }

  function perform(entry: OutboxEntry, lane: Lane, isCurrent: () => boolean): Promise<Outcome> {
    const { kind, payload, createdAt, lastError } = entry;
    const handler = handlerOf(kind)!;
    const send = async () => {
      const found = lastError === null ? undefined : await handler.find?.(payload, createdAt);
      if (found !== undefined) return found;
      stopOthers(isCurrent);
      return handler.send(payload, isCurrent);
    };
    return withinTime(clock, SEND_LIMIT_MS[lane], send()).then(
      (result) => ({ result }),
      (error: unknown) => ({ error }),
    );
  }

  function finish(list: ViewerList, entry: OutboxEntry, outcome: Outcome): void {
    const newerTap = findNewerTap(list.entries(), entry);
    // First of all, so that no screen draws the moment between what was asked for and the answer.
    around.onOutcome(list.viewer, entry, outcome, newerTap !== undefined);
    list.change((entries) =>
      'result' in outcome ? removeEntry(entries, entry.id) : removeRefused(entries, entry, newerTap),
    );
  }

  /** Gives false when the others in its lane had better wait as well. */
  async function send(list: ViewerList, entry: OutboxEntry, lane: Lane): Promise<boolean> {
    const isCurrent = around.rememberViewer();
    list.change((entries) => markSending(entries, entry.id, clock.now()));
    const outcome = await perform(entry, lane, isCurrent);
    if ('result' in outcome) {
      finish(list, entry, outcome);
      return true;
    }
    const { error } = outcome;
    const hasViewerLeft = !isCurrent();
    // The session stands when only its renewal got no answer.
    const hasSessionEnded = isEndedBySession(error) && !isUnanswered(error) && list.viewer !== 'anonymous';
    if (hasViewerLeft || hasSessionEnded) {
      if (!hasViewerLeft) held.add(entry.id);
      list.change((entries) => requeue(entries, entry.id, clock.now()));
      return hasViewerLeft;
    }
    const isSilence = isUnanswered(error) || isServerAway(statusOf(error));
    const attempts = attemptsAfter(entry.attempts, !isSilence);
    const isTemporary = isRetryableSendFailure(statusOf(error)) || isForeignAnswer(error);
    if (!isTemporary || isExhausted(attempts)) {
      if (handlerOf(entry.kind)?.keepsRefused)
        list.change((entries) => giveUp(entries, entry.id, reasonFor(error), clock.now()));
      else finish(list, entry, outcome);
      return true;
    }
    const failure = { attempts, lastError: describe(error), now: clock.now() };
    // What was taken back meanwhile must not happen after all: only the newer tap is still to be sent.
    const newerTap = findNewerTap(list.entries(), entry);
    list.change((entries) =>
      newerTap
        ? markFailed(removeRefused(entries, entry, newerTap), newerTap.id, { ...failure, attempts: 1 })
        : markFailed(entries, entry.id, failure),
    );
    // Where nothing gets through, the others would fail as well. Neither an answer nor a request that hangs says so.
    return !isUnanswered(error) || error.code === 'ECONNABORTED';
  }

  function planWake(list: ViewerList): void {
    if (!isActive(list)) return;
    cancelWake();
    const now = clock.now();
    const mayGo = (entry: OutboxEntry) => {
      const lane = laneOf(entry);
      // A pass that still runs plans for itself once it is over.
      return lane !== undefined && !flushing[lane].has(list) && !held.has(entry.id) && !hasToWait(list, entry);
    };
    const isSomethingLeft = nextSendableEntry(list.entries(), now, mayGo) !== undefined;
    const wakeAt = nextWakeAt(list.entries(), now, mayGo) ?? (isSomethingLeft ? now + SESSION_PAUSE_MS : undefined);
    if (wakeAt !== undefined) cancelWake = clock.after(Math.max(0, wakeAt - now), () => void flush(list));
  }

  const nextIn = (list: ViewerList, lane: Lane) =>
    nextSendableEntry(
      list.entries(),
      clock.now(),
      (entry) => laneOf(entry) === lane && !held.has(entry.id) && !hasToWait(list, entry),
    );

  /** One pass over what waits in a lane. It finds new actions itself. */
  async function pass(list: ViewerList, lane: Lane): Promise<void> {
    let goesOn = true;
    while (goesOn && isOnline() && isActive(list)) {
      const entry = nextIn(list, lane);
      if (!entry) break;
      goesOn = await send(list, entry, lane);
      // Something in the other lane may have waited for it.
      if (goesOn) void flush(list);
    }
    flushing[lane].delete(list);
    if (!isFlushing(list)) around.onFlushing(list);
    planWake(list);
  }

  async function flush(list: ViewerList): Promise<void> {
    await list.opened;
    if (!isOnline() || !isActive(list)) return;
    const ready = LANES.filter((lane) => !flushing[lane].has(list) && nextIn(list, lane));
    if (ready.length === 0) return planWake(list);
    for (const lane of ready) flushing[lane].add(list);
    around.onFlushing(list);
    await Promise.all(ready.map((lane) => pass(list, lane)));
  }

  return {
    flush,
    isFlushing,
    /** For a session that has been confirmed, and a device that is back: what met an ended session may go again. */
    releaseHeld: () => held.clear(),
    stop: () => cancelWake(),
  };
}
