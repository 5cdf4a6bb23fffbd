import { reasonOf } from '../apiError';
import { ApiRequestError, isEndedBySession } from '../apiRequest';
import type { ViewerScope } from '../viewer';
import type { OutboxEntry, OutboxHandler } from './records';
import {
  attemptsAfter,
  findNewerTap,
  giveUp,
  isExhausted,
  isRetryableSendFailure,
  isServerAway,
  markFailed,
  markSending,
  nextSendableEntry,
  nextWakeAt,
  removeEntry,
  removeRefused,
  requeueStranded,
} from './rules';
import { withinTime, type Clock } from './time';
import type { ViewerList } from './viewerList';

export type Outcome = { result: unknown } | { error: unknown };

export interface SenderSurroundings {
  clock: Clock;
  activeViewer(): ViewerScope;
  /** See `rememberViewer` of core/viewer. */
  rememberViewer(): () => boolean;
  isOnline(): boolean;
  handlerOf(kind: string): OutboxHandler | undefined;
}

interface SenderListeners {
  /** A pass over the list has begun or ended. */
  onFlushing(list: ViewerList): void;
  /** The action is about to leave the list. `isOvertaken` by a newer tap, which its owner shows already. */
  onOutcome(viewer: ViewerScope, entry: OutboxEntry, outcome: Outcome, isOvertaken: boolean): void;
}

/** Generous, since a request that is given up too early may arrive all the same. */
const SEND_LIMIT_MS = 120_000;
/** After a session that had ended broke off a pass. */
const SESSION_PAUSE_MS = 30_000;

function statusOf(error: unknown): number | undefined {
  const status = (error as Partial<ApiRequestError> | null | undefined)?.response?.status;
  return typeof status === 'number' ? status : undefined;
}

function describe(error: unknown): string {
  const status = statusOf(error);
  if (status !== undefined) return `http ${status}`;
  return error instanceof Error ? error.message : 'network error';
}

const reasonFor = (error: unknown): string => reasonOf(error, 'The server did not accept this.');

const isUnanswered = (error: unknown): error is ApiRequestError => error instanceof ApiRequestError && error.unanswered;

/** Sends the active viewer's actions, one at a time. */
export function createSender(around: SenderSurroundings & SenderListeners) {
  const { clock, activeViewer, isOnline, handlerOf } = around;
  const flushing = new Set<ViewerList>();
  /** They met a session that had ended, and wait until it is confirmed or the device comes back. */
  const held = new Set<string>();
  let cancelWake = () => {};

  function perform({ payload }: OutboxEntry, handler: OutboxHandler, isCurrent: () => boolean): Promise<Outcome> {
    const send = async () => handler.send(payload, isCurrent);
    return withinTime(clock, handler.timeLimitMs ?? SEND_LIMIT_MS, send()).then(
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

  /** Gives false when the other actions had better wait as well. */
  async function send(list: ViewerList, entry: OutboxEntry, handler: OutboxHandler): Promise<boolean> {
    const isCurrent = around.rememberViewer();
    list.change((entries) => markSending(entries, entry.id, clock.now()));
    const outcome = await perform(entry, handler, isCurrent);
    if ('result' in outcome) {
      finish(list, entry, outcome);
      return true;
    }
    const { error } = outcome;
    const hasViewerLeft = !isCurrent();
    if (hasViewerLeft || (isEndedBySession(error) && list.viewer !== 'anonymous')) {
      if (!hasViewerLeft) held.add(entry.id);
      list.change((entries) => requeueStranded(entries, clock.now()));
      return hasViewerLeft;
    }
    const isSilence = isUnanswered(error) || isServerAway(statusOf(error));
    const attempts = attemptsAfter(entry.attempts, !isSilence);
    if (!isRetryableSendFailure(statusOf(error)) || isExhausted(attempts)) {
      if (handler.keepsRefused) list.change((entries) => giveUp(entries, entry.id, reasonFor(error), clock.now()));
      else finish(list, entry, outcome);
      return true;
    }
    list.change((entries) => markFailed(entries, entry.id, { attempts, lastError: describe(error), now: clock.now() }));
    // Where nothing gets through, the others would fail as well. Neither an answer nor a request that hangs says so.
    return !isUnanswered(error) || error.code === 'ECONNABORTED';
  }

  function planWake(list: ViewerList, skipped: ReadonlySet<string>): void {
    if (activeViewer() !== list.viewer) return;
    cancelWake();
    const now = clock.now();
    const isSomethingLeft = nextSendableEntry(list.entries(), now, skipped) !== undefined;
    const wakeAt = nextWakeAt(list.entries(), now, skipped) ?? (isSomethingLeft ? now + SESSION_PAUSE_MS : undefined);
    if (wakeAt !== undefined) cancelWake = clock.after(Math.max(0, wakeAt - now), () => void flush(list));
  }

  /** One pass over what waits. Does nothing while another one runs, since that finds new actions itself. */
  async function flush(list: ViewerList): Promise<void> {
    await list.opened;
    if (flushing.has(list) || !isOnline() || activeViewer() !== list.viewer) return;
    flushing.add(list);
    around.onFlushing(list);
    const skipped = new Set(held);
    let goesOn = true;
    while (goesOn && isOnline() && activeViewer() === list.viewer) {
      const entry = nextSendableEntry(list.entries(), clock.now(), skipped);
      const handler = entry && handlerOf(entry.kind);
      if (!entry) break;
      if (handler) {
        goesOn = await send(list, entry, handler);
      } else {
        console.warn('[social-outbox] no handler yet for', entry.kind, '— deferring');
        skipped.add(entry.id);
      }
    }
    flushing.delete(list);
    around.onFlushing(list);
    planWake(list, new Set([...skipped, ...held]));
  }

  return {
    flush,
    isFlushing: (list: ViewerList) => flushing.has(list),
    /** For a session that has been confirmed, and a device that is back: what met an ended session may go again. */
    releaseHeld: () => held.clear(),
    stop: () => cancelWake(),
  };
}
