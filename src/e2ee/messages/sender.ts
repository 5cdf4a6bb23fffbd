import type { OlmPeer } from '@/native/olm/types';

import { createSessionMap } from '../runtime/current';
import { MessageE2eeError } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';
import { fetchConversationDevices, type MessageDeviceRecord } from './recipients';
import type { EncryptedMessage } from './serverMessage';

/** By conversation. */
const knownDevices = createSessionMap<string, Promise<MessageDeviceRecord[]>>();
/** Devices that were not even in a new list: they have been removed since. */
const unlisted = createSessionMap<string, true>();

function devicesOf(state: MessageE2eeState, conversationId: string, anew = false): Promise<MessageDeviceRecord[]> {
  const known = anew ? undefined : knownDevices.get(conversationId);
  if (known) return known;
  const fetching = fetchConversationDevices(state, conversationId);
  knownDevices.set(conversationId, fetching);
  fetching.catch(() => {
    if (knownDevices.get(conversationId) === fetching) knownDevices.delete(conversationId);
  });
  return fetching;
}

const withoutPadding = (key: string) => key.replace(/=+$/, '');

/**
 * The device that a message says it comes from. Nothing encrypted says so, therefore it has to be one of those whose keys
 * make up the conversation's safety number. Nothing for a device that has been removed since.
 */
export async function senderOf(state: MessageE2eeState, message: EncryptedMessage): Promise<OlmPeer | undefined> {
  const { sender, conversationId } = message;
  const isSender = (device: MessageDeviceRecord) => device.deviceId === sender.deviceId;
  const place = `${conversationId}:${sender.deviceId}`;
  let device = (await devicesOf(state, conversationId)).find(isSender);
  if (!device && !unlisted.has(place)) {
    device = (await devicesOf(state, conversationId, true)).find(isSender);
    if (!device) unlisted.set(place, true);
  }
  if (!device) return undefined;

  const isSamePerson = !sender.userId || sender.userId === device.userId;
  const isSameKey = !sender.identityKey || withoutPadding(sender.identityKey) === withoutPadding(device.identityKey);
  if (!isSamePerson || !isSameKey) {
    throw new MessageE2eeError("This message doesn't come from the device it names.", 'message_sender_mismatch');
  }
  const { deviceId, identityKey } = device;
  // The generation of the time when it was sent: the device may have begun new sessions since.
  return { deviceId, identityKey, sessionGeneration: sender.sessionGeneration };
}
