// New envelopes for older messages, on their way to the server.
import type { EncryptedMessage } from '../../messages/serverMessage';
import { sealMessageRecoveryEnvelope } from '../../messages/recoveryEnvelopes';
import { MESSAGE_RECOVERY_SUITE } from '../../protocol/labels';
import type { RecoveryEnvelope } from '../../protocol/shapes';
import { createSessionMap } from '../../runtime/current';
import { e2eeApiErrorCode, MessageE2eeError } from '../../runtime/errors';
import { recoveryPost } from '../../runtime/requests';
import type { MessageE2eeState } from '../../runtime/types';
import { unlockedRecoveryVault } from '../../runtime/unlockedVault';

export const BACKFILL = '/api/messages/e2ee/recovery/backfill/';
/**
 * Serves as the walk's page size and as the cap of each user's queue, so an empty queue has room
 * for a whole page.
 */
export const BATCH = 100;

/** By user, then by message. */
const queues = createSessionMap<number, Map<string, RecoveryEnvelope>>();

/** False when the message needs none, or has to wait for the next walk through the history. */
export async function queueEnvelope(
  state: MessageE2eeState,
  message: EncryptedMessage,
  contentKey: Uint8Array,
): Promise<boolean> {
  const vault = await unlockedRecoveryVault(state);
  const { id, conversationId, clientMessageId, recoveryEnvelopes } = message;
  if (!vault || !id || !conversationId || !clientMessageId) return false;
  const { userId } = state;
  const { epoch, recoveryPublicKey } = vault;
  // Only an envelope for the present epoch counts: with the vault at epoch 2, one for epoch 1
  // doesn't spare the message a new one.
  if (recoveryEnvelopes.some((one) => one.userId === userId && one.vaultEpoch === epoch)) return false;

  // Nothing is awaited from here on, so two calls at once can't each create a queue and lose the
  // other's envelope.
  const queue = queues.get(userId) ?? new Map<string, RecoveryEnvelope>();
  // A full queue still takes a message it already holds, since replacing an entry doesn't make it
  // grow.
  if (queue.size >= BATCH && !queue.has(id)) return false;
  const recipient = { userId, epoch, suite: MESSAGE_RECOVERY_SUITE, recoveryPublicKey };
  queue.set(id, sealMessageRecoveryEnvelope({ contentKey, recipient, conversationId, clientMessageId }));
  queues.set(userId, queue);
  return true;
}

/** "restart": the server wants envelopes of another epoch, so the walk has to begin anew. */
export async function flushMessageRecoveryBackfill(userId: number): Promise<'empty' | 'committed' | 'restart'> {
  const queue = queues.get(userId);
  if (!queue?.size) return 'empty';
  const batch = [...queue];
  // Emptied before the request, so that envelopes queued while it is under way stay for the next
  // batch.
  queue.clear();
  try {
    const entries = batch.map(([messageId, envelope]) => ({ messageId, recoveryEnvelopes: [envelope] }));
    await recoveryPost(BACKFILL, { entries });
    return 'committed';
  } catch (error) {
    const isConflict = error instanceof MessageE2eeError && error.response?.status === 409;
    // The batch is dropped here, since its envelopes are sealed for an epoch the server refuses.
    if (isConflict && e2eeApiErrorCode(error) === 'message_recovery_envelope_conflict') return 'restart';
    // Newer envelopes keep their place. If 30 other messages were queued meanwhile, 70 of a batch
    // of 100 return and the rest wait for another walk.
    for (const [id, envelope] of batch) if (queue.size < BATCH && !queue.has(id)) queue.set(id, envelope);
    throw error;
  }
}
