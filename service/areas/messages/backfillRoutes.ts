/*
 * Finds the sealed messages that a person's current vault cannot recover yet, and takes in the
 * envelopes that close the gap. The GET route lists such messages page by page, and the POST route
 * adds one envelope to each message named. Both ask the same two questions: is the message in one
 * of the person's conversations, and does it hold an envelope for this person and this vault
 * epoch? A message therefore leaves the list once its envelope is stored, and comes back when the
 * vault has a new epoch.
 */
import type { Area } from '../../area';
import type { Data } from '../../data';
import { listOf, number, optional, record, text, uuid } from '../../input';
import { Refusal } from '../../refusal';
import { toMessageRecord } from './messageRecord';
import { conversationsOf, messages, type Message, type SealedMessage } from './records';
import { readRecoveryEnvelope } from './sending';
import { currentVault } from './vaults';

const MOST_ENTRIES = 100;

const readPage = record({
  limit: optional(number({ min: 1, max: MOST_ENTRIES, whole: true }), MOST_ENTRIES),
  cursor: optional(text({ max: 100 }), ''),
});
const readEntries = record({
  entries: listOf(record({ messageId: uuid, recoveryEnvelopes: listOf(readRecoveryEnvelope, { min: 1, max: 1 }) }), {
    max: MOST_ENTRIES,
  }),
});

type Sealed = Message & { sealed: SealedMessage };

/**
 * The filter has ruled out null, which is what makes the cast to Sealed hold.
 */
const ownSealedMessages = (data: Data, personId: number): Sealed[] => {
  const own = new Set(conversationsOf(data, personId).map(({ id }) => id));
  return data.table(messages).filter((one) => one.sealed !== null && own.has(one.conversationId)) as Sealed[];
};

/**
 * Person and epoch must both match: an envelope for another member, or for an earlier epoch of the
 * same vault, does not count.
 */
const isRecoverable = ({ sealed }: Sealed, personId: number, epoch: number) =>
  sealed.recoveryEnvelopes.some(({ userId, vaultEpoch }) => userId === personId && vaultEpoch === epoch);

export const area: Area = {
  routes(app, { data }) {
    // The newest first: what people look for most can be recovered soonest. The cursor names the last message that was
    // shown, so nothing is passed over when messages leave the list meanwhile.
    app.get('/api/messages/e2ee/recovery/backfill/', (request) => {
      const { viewer } = request;
      const { cursor, limit } = readPage(request.query);
      const vault = currentVault(data, viewer.id);
      if (!vault) return { results: [], nextCursor: '' };

      // Reversing is harmless to the table, since filter has made a new array.
      const all = ownSealedMessages(data, viewer.id).reverse();
      const [epoch, last] = cursor.split(':');
      // An unknown id gives -1 + 1 = 0, which the next check takes for a stale cursor; an id found
      // at 4 gives 5, the message after it. The search runs over all sealed messages, not just the
      // missing ones, because the last one shown may have got its envelope since.
      const start = cursor === '' ? 0 : all.findIndex(({ id }) => id === last) + 1;
      if (cursor !== '' && (start === 0 || epoch !== String(vault.epoch))) {
        throw new Refusal(400, 'This list has changed. Start again.', { code: 'message_recovery_cursor_invalid' });
      }
      const missing = all.slice(start).filter((message) => !isRecoverable(message, viewer.id, vault.epoch));
      const results = missing.slice(0, limit);
      return {
        results: results.map(toMessageRecord(data, viewer.id)),
        nextCursor: missing.length > limit ? `${vault.epoch}:${results.at(-1)!.id}` : '',
      };
    });

    app.post('/api/messages/e2ee/recovery/backfill/', ({ body, viewer }) => {
      const { entries } = readEntries(body);
      // Without a vault this is undefined, which equals no envelope's epoch, so any entry is
      // refused with 409.
      const epoch = currentVault(data, viewer.id)?.epoch;
      const own = new Map(ownSealedMessages(data, viewer.id).map((message) => [message.id, message]));
      // All or nothing: the device starts again when its list no longer fits.
      const added = entries.flatMap(({ messageId, recoveryEnvelopes }) => {
        const message = own.get(messageId);
        const [envelope] = recoveryEnvelopes;
        if (!message || envelope?.userId !== viewer.id || envelope.vaultEpoch !== epoch) {
          const code = 'message_recovery_envelope_conflict';
          throw new Refusal(409, 'Encrypted recovery has changed. Start again.', { code });
        }
        // What opens a message already is never replaced.
        return isRecoverable(message, viewer.id, epoch) ? [] : [{ message, envelope }];
      });
      // Writing starts only after every entry has passed, so a refusal leaves all messages as they
      // were.
      for (const { envelope, message } of added) {
        const { sealed } = message;
        data.table(messages).update(message.id, {
          sealed: { ...sealed, recoveryEnvelopes: [...sealed.recoveryEnvelopes, envelope] },
        });
      }
      // Entries skipped above are not counted: of five with two already recoverable, this says 3.
      return { added: added.length };
    });
  },
};
