import type { FastifyRequest } from 'fastify';

import type { Data } from '../../data';
import { addressAt } from '../../paging';
import { people } from '../people/records';
import { devicesOf } from './devices';
import type { Message } from './records';

/** Below the uploads. */
export const ATTACHMENT_FOLDER = 'messages';

/** Shows messages as the asking person sees them: with the envelopes that their own devices and vault can open. */
export function toMessageRecord(data: Data, request: FastifyRequest) {
  const { viewer } = request;
  const ownDevices = new Set(devicesOf(data, viewer.id).map(({ deviceId }) => deviceId));

  return (message: Readonly<Message>) => {
    const { clientMessageId, conversationId, createdAt, id, plain, sealed, updatedAt } = message;
    const sender = data.table(people).get(message.senderId);
    const about = {
      id,
      conversation: conversationId,
      clientMessageId,
      sender: sender ? { id: sender.id, username: sender.username, avatarUrl: sender.avatarUrl } : null,
      createdAt,
      updatedAt,
    };
    if (!sealed) {
      return { ...about, encryptionVersion: 'legacy_v1', kind: plain?.kind, body: plain?.body, attachments: [] };
    }

    const { attachment, notificationEnvelopes: _, ...content } = sealed;
    const file = attachment && addressAt(request, `/media/uploads/${ATTACHMENT_FOLDER}/${attachment.ciphertextSha256}`);
    return {
      ...about,
      ...content,
      deviceEnvelopes: content.deviceEnvelopes.filter(({ deviceId }) => ownDevices.has(deviceId)),
      recoveryEnvelopes: content.recoveryEnvelopes.filter(({ userId }) => userId === viewer.id),
      attachments: file ? [{ id: 1, ...attachment, fileUrl: file.href, createdAt }] : [],
    };
  };
}
