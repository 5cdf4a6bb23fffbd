import { persist } from '@/core/api/persist';
import type { OlmPeer } from '@/native/olm/types';

import { createFlights, createSessionMap } from '../runtime/current';
import { MessageE2eeError } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';
import { namedDevices, type NamedDevice } from './namedDevices';
import { fetchRecipients } from './recipients';
import type { EncryptedMessage } from './serverMessage';

/** By conversation: many messages of one page ask at the same time. */
const asking = createFlights<unknown, string>();
/** Devices that were not even in a new list: they were removed before this one heard of them. */
const unlisted = createSessionMap<string, true>();

async function findDevice(
  state: MessageE2eeState,
  { conversationId, sender: { deviceId } }: EncryptedMessage,
): Promise<NamedDevice | undefined> {
  const find = async () => (await namedDevices(state, conversationId))[deviceId];
  const place = `${conversationId}:${deviceId}`;
  const known = await find();
  if (known || unlisted.has(place)) return known;
  // The server names the conversation's devices, which notes them.
  await asking.share(conversationId, () => persist(() => fetchRecipients(state, conversationId)));
  const named = await find();
  if (!named) unlisted.set(place, true);
  return named;
}

const withoutPadding = (key: string) => key.replace(/=+$/, '');

/**
 * The device that a message says it comes from. Nothing encrypted says so, therefore it has to be one of those whose keys
 * make up the conversation's safety number, or once did.
 */
export async function senderOf(state: MessageE2eeState, message: EncryptedMessage): Promise<OlmPeer | undefined> {
  const { sender } = message;
  const device = await findDevice(state, message);
  if (!device) return undefined;

  const isSamePerson = !sender.userId || sender.userId === device.userId;
  const isSameKey = !sender.identityKey || withoutPadding(sender.identityKey) === withoutPadding(device.identityKey);
  if (!isSamePerson || !isSameKey) {
    throw new MessageE2eeError("This message doesn't come from the device it names.", 'message_sender_mismatch');
  }
  const { deviceId, sessionGeneration } = sender;
  // The generation of the time when it was sent: the device may have begun new sessions since.
  return { deviceId, identityKey: device.identityKey, sessionGeneration };
}
