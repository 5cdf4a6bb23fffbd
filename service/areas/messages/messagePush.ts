import { randomUUID } from 'node:crypto';

import type { Data } from '../../data';
import { displayName, people } from '../people/records';
import type { PushRegistration } from '../push/records';
import { pushTo } from '../push/sending';
import { devicesOf } from './devices';
import { isReadable, type Conversation, type Message } from './records';

/** What the notification shows, encrypted for the messaging device on that phone: nobody else can open it. */
function previewFor(
  data: Data,
  { plain, sealed }: Readonly<Message>,
  { installationId, messageDeviceId, personId }: Readonly<PushRegistration>,
): Record<string, string> {
  if (!sealed) return { encryptionVersion: 'legacy_v1', preview: plain?.body ?? '' };
  // A phone that registered for pushes before its messages were set up is named by the messaging device alone.
  const onPhone = devicesOf(data, personId).filter((one) => one.pushInstallationId === installationId);
  const names = [messageDeviceId, ...onPhone.map(({ deviceId }) => deviceId)];
  const envelope = sealed.notificationEnvelopes.find(({ deviceId }) => names.includes(deviceId));
  return {
    encryptionVersion: sealed.encryptionVersion,
    ...(envelope && {
      encryptedPreviewEphemeralKey: envelope.ephemeralPublicKey,
      encryptedPreviewNonce: envelope.nonce,
      encryptedPreviewCiphertext: envelope.ciphertext,
    }),
  };
}

/** Reaches the phones of everybody but the sender. Nobody is called for a reaction. */
export function pushMessage(data: Data, { id, memberIds }: Readonly<Conversation>, message: Readonly<Message>): void {
  const sender = data.table(people).get(message.senderId);
  if (!sender || !isReadable(message)) return;
  for (const personId of memberIds.filter((memberId) => memberId !== sender.id)) {
    pushTo(data, personId, 'messages', (registration) => ({
      data: {
        type: 'message',
        conversationId: id,
        deliveryId: randomUUID(),
        senderName: displayName(sender),
        senderUsername: sender.username,
        avatarUrl: sender.avatarUrl ?? '',
        sentAt: String(Date.parse(message.createdAt)),
        route: `/messages/${id}`,
        ...previewFor(data, message, registration),
      },
    }));
  }
}
