// Makes messages readable with the vault that were sent before it existed, or before its keys were changed.
import { read } from '@/core/api/fields';

import { contentKeyForMessage, onContentKeyFound } from '../../messages/contentKeys';
import { readServerMessage, type EncryptedMessage } from '../../messages/serverMessage';
import { assertCurrentMessageState, createFlights, createSessionMap, onDeactivation } from '../../runtime/current';
import { isPassingFailure, MessageE2eeError } from '../../runtime/errors';
import { stateFor } from '../../runtime/prepare';
import { recoveryGet } from '../../runtime/requests';
import type { MessageE2eeState } from '../../runtime/types';
import { unlockedRecoveryVault } from '../../runtime/unlockedVault';
import { localVaultOf, onVaultOpen } from '../localVault';
import { fetchSignedVault } from '../serverVault';
import { BACKFILL, BATCH, flushMessageRecoveryBackfill, queueEnvelope } from './envelopes';
import { progressOf, type Progress } from './progress';
import { pruneRecoveryKeyringAfterBackfill } from './pruneKeyring';

const PAGES_PER_RUN = 3;
const QUEUE_DELAY_MS = 500;
const NEXT_RUN_DELAY_MS = 1500;

const runs = createFlights<void>();

const timers = new Map<number, ReturnType<typeof setTimeout>>();
onDeactivation(() => {
  for (const timer of timers.values()) clearTimeout(timer);
  timers.clear();
});

/** Does nothing when a run is planned already. */
function planRun(userId: number, delay: number): void {
  if (timers.has(userId)) return;
  const start = () => {
    timers.delete(userId);
    backfillMessageRecovery(userId).catch(() => {});
  };
  timers.set(userId, setTimeout(start, delay));
}

/** For a message that was opened outside of a walk. */
export async function queueMessageRecoveryBackfill(
  state: MessageE2eeState,
  message: EncryptedMessage,
  contentKey: Uint8Array,
): Promise<void> {
  if (!(await queueEnvelope(state, message, contentKey))) return;
  assertCurrentMessageState(state);
  planRun(state.userId, QUEUE_DELAY_MS);
}

onContentKeyFound((state, message, contentKey) => {
  queueMessageRecoveryBackfill(state, message, contentKey).catch(() => {});
});

async function fetchPage(userId: number, limit: number, cursor: string | null) {
  const { data } = await recoveryGet(BACKFILL, { params: { limit, cursor } });
  const { list, text, value } = read(data);
  const messages = list(value('results') ? 'results' : 'messages', (message) => readServerMessage(message, userId));
  return { messages: messages.slice(0, limit), nextCursor: text('nextCursor') || null };
}

/** Whether the present walk has brought anything: another one is of no use otherwise. */
const hasSent = createSessionMap<number, boolean>();

async function sendQueued(userId: number, progress: Progress): Promise<'done' | 'restart'> {
  const outcome = await flushMessageRecoveryBackfill(userId);
  if (outcome === 'committed') hasSent.set(userId, true);
  if (outcome !== 'restart') return 'done';
  await progress.moveTo(null);
  await progress.setMark('1');
  return outcome;
}

/** False when some of them don't open on this device. Rejects when nobody can say so yet. */
async function queueMessages(state: MessageE2eeState, messages: readonly EncryptedMessage[]): Promise<boolean> {
  let isWhole = true;
  for (const message of messages) {
    try {
      await queueEnvelope(state, message, await contentKeyForMessage(state, message));
    } catch (error) {
      assertCurrentMessageState(state);
      if (isPassingFailure(error)) throw error;
      isWhole = false;
    }
  }
  return isWhole;
}

const pause = () => new Promise((resolve) => setTimeout(resolve, 0));

const isRefusedCursor = (error: unknown) => error instanceof MessageE2eeError && error.response?.status === 400;

interface Walk {
  /** "more": another run has to go on. "restart": the server's list is another one by now. */
  end: 'reached' | 'more' | 'restart' | 'failed';
  isWhole: boolean;
  failure?: unknown;
}

async function walk(state: MessageE2eeState, progress: Progress, start: string | null): Promise<Walk> {
  const { userId } = state;
  let cursor = start;
  let isWhole = true;
  for (let page = 0; page < PAGES_PER_RUN; page += 1) {
    try {
      const { messages, nextCursor } = await fetchPage(userId, BATCH, cursor);
      isWhole = (await queueMessages(state, messages)) && isWhole;
      if ((await sendQueued(userId, progress)) === 'restart') return { end: 'restart', isWhole };
      assertCurrentMessageState(state);
      await progress.moveTo(nextCursor);
      if (!nextCursor) return { end: 'reached', isWhole };
      cursor = nextCursor;
    } catch (failure) {
      if (!cursor || !isRefusedCursor(failure)) return { end: 'failed', isWhole, failure };
      await progress.moveTo(null);
      return { end: 'more', isWhole };
    }
    await pause();
  }
  return { end: 'more', isWhole };
}

/** False when messages are left that need an envelope. */
async function finish(userId: number, epoch: number, progress: Progress): Promise<boolean> {
  const { messages, nextCursor } = await fetchPage(userId, 1, null);
  if (messages.length > 0 || nextCursor) {
    await progress.setMark('1');
    return false;
  }
  await pruneRecoveryKeyringAfterBackfill(userId, epoch);
  await progress.setMark('done');
  return true;
}

/** Envelopes for a vault that another device has replaced would be refused again and again. */
async function isUpToDate(state: MessageE2eeState): Promise<boolean> {
  const record = await fetchSignedVault(state);
  return record !== null && (await localVaultOf(state, record)) !== undefined;
}

async function run(userId: number): Promise<void> {
  clearTimeout(timers.get(userId));
  timers.delete(userId);
  const state = await stateFor(userId);
  const vault = await unlockedRecoveryVault(state);
  if (!vault) return;
  const progress = progressOf(userId, vault.epoch);
  const start = await progress.cursor();
  if (!start) hasSent.set(userId, false);

  const { isWhole, failure, ...done } = await walk(state, progress, start);
  const end = (await sendQueued(userId, progress)) === 'restart' ? 'restart' : done.end;
  assertCurrentMessageState(state);
  if (!isWhole) await progress.setMark('failed');

  let needsRun = end === 'more' || (end === 'restart' && (await isUpToDate(state)));
  if (end === 'reached') {
    const hasFailedBefore = start !== null && (await progress.mark()) === 'failed';
    const isLeft = isWhole && !hasFailedBefore ? !(await finish(userId, vault.epoch, progress)) : hasFailedBefore;
    needsRun = isLeft && hasSent.get(userId) !== false;
    if (!needsRun && !(await progress.isOver())) await progress.setMark('unopenable');
  }
  if (needsRun) planRun(userId, NEXT_RUN_DELAY_MS);
  if (failure) throw failure;
}

/** Goes on where the last run ended. Calls at the same time share one run. */
export const backfillMessageRecovery = (userId: number): Promise<void> => runs.share(userId, () => run(userId));

/** Whatever broke it off, such as a closed page or lost reception: it goes on as soon as the vault is open here again. */
onVaultOpen(async ({ userId }, { epoch }) => {
  const isRunning = runs.get(userId) !== undefined;
  if (!isRunning && !(await progressOf(userId, epoch).isOver())) planRun(userId, QUEUE_DELAY_MS);
});
