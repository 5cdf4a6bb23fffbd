// Device links at the server. Whatever comes from there is checked before anybody sees it.
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { persist } from '@/core/api/persist';

import { stateFor } from '../runtime/prepare';
import { normalizeMessageDeviceLink, type MessageDeviceLinkRecord } from './records';
import { verifyMessageDeviceLinkRequest } from './verify';

const LINKS = '/api/messages/e2ee/device-links/';
/**
 * Encoding keeps the id within one path segment: `a/b` becomes `a%2Fb`.
 */
const pathOf = (requestId: string) => `${LINKS}${encodeURIComponent(requestId)}/`;

/**
 * Each answer in these calls passes through here. Normalizing comes first because the check needs
 * a complete record, in which a missing status has become 'expired'. The check reports failure by
 * throwing, so a record that fails it is not returned.
 */
function verified(answer: unknown): MessageDeviceLinkRecord {
  const record = normalizeMessageDeviceLink(answer);
  verifyMessageDeviceLinkRequest(record);
  return record;
}

export const fetchMessageDeviceLink = async (requestId: string): Promise<MessageDeviceLinkRecord> =>
  verified((await client.get(pathOf(requestId))).data);

export const sendDeviceLinkRequest = async (request: {
  requestId: string;
  deviceId: string;
  ephemeralPublicKey: string;
  requestSignature: string;
}): Promise<MessageDeviceLinkRecord> => verified((await persist(() => client.post(LINKS, request))).data);

/**
 * Step 'approve' for the id `a1` posts to `/api/messages/e2ee/device-links/a1/approve/`. The
 * answer is the updated record, checked like a fetched one.
 */
export const sendDeviceLinkStep = async (
  requestId: string,
  step: 'approve' | 'reject' | 'complete',
  body: object,
): Promise<MessageDeviceLinkRecord> =>
  verified((await persist(() => client.post(`${pathOf(requestId)}${step}/`, body))).data);

export type ListedDeviceLink = MessageDeviceLinkRecord & { isCurrentDevice: boolean };

export async function listMessageDeviceLinkRequests(userId: number): Promise<ListedDeviceLink[]> {
  const { deviceId } = await stateFor(userId);
  const { data } = await client.get(LINKS);
  return read(data).list('requests', (answer) => {
    // The server does not say which request is this device's own; that follows from comparing
    // device ids.
    const record = verified(answer);
    return { ...record, isCurrentDevice: record.deviceId === deviceId };
  });
}

export type ReviewedDeviceLink = ListedDeviceLink & { canApprove: boolean };

export async function getMessageDeviceLinkRequest(userId: number, requestId: string): Promise<ReviewedDeviceLink> {
  const { deviceId } = await stateFor(userId);
  const record = await fetchMessageDeviceLink(requestId);
  const isCurrentDevice = record.deviceId === deviceId;
  // A device cannot approve its own request, and one already decided cannot be approved again: a
  // pending record from another device gives true, an 'approved' one false.
  return { ...record, isCurrentDevice, canApprove: record.status === 'pending' && !isCurrentDevice };
}
