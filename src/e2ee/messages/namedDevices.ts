// The keys of every device that has ever been named as one of a conversation's. What a device has written stays readable
// when its owner removes it.
import { alone } from '@/core/alone';
import { keyValue } from '@/native/keyValue';

import { openLocal, sealLocal, type SealedLocalRecord } from '../device/sealing';
import { keyFor, NAMED_DEVICES } from '../device/storageKeys';
import { textOf, utf8 } from '../protocol/bytes';
import { contexts } from '../protocol/sealing';
import { assertCurrentMessageState, createSessionMap } from '../runtime/current';
import type { MessageE2eeState } from '../runtime/types';

export interface NamedDevice {
  userId: number;
  identityKey: string;
}

/** By device id. */
type Devices = Readonly<Record<string, NamedDevice>>;

interface Stored {
  version: 1;
  devices: Devices;
}

/** By conversation: what is stored. */
const known = createSessionMap<string, Devices>();

const nameOf = ({ userId }: MessageE2eeState, conversationId: string) =>
  keyFor(NAMED_DEVICES, `${userId}:${conversationId}`);

async function readStored(state: MessageE2eeState, name: string): Promise<Devices> {
  const text = await keyValue.getItem(name);
  if (!text) return {};
  try {
    const opened = openLocal(state.selfKey, JSON.parse(text) as SealedLocalRecord, contexts.localRecord(name));
    return (JSON.parse(textOf(opened)) as Stored).devices;
  } catch {
    return {};
  }
}

export async function namedDevices(state: MessageE2eeState, conversationId: string): Promise<Devices> {
  const held = known.get(conversationId);
  if (held) return held;
  const stored = await readStored(state, nameOf(state, conversationId));
  assertCurrentMessageState(state);
  // A list may have come meanwhile.
  const devices = { ...stored, ...known.get(conversationId) };
  known.set(conversationId, devices);
  return devices;
}

/** A device's keys never change, so the first ones that were named stay. */
export async function noteNamedDevices(
  state: MessageE2eeState,
  conversationId: string,
  list: readonly (NamedDevice & { deviceId: string })[],
): Promise<void> {
  const before = await namedDevices(state, conversationId);
  if (list.every(({ deviceId }) => deviceId in before)) return;
  const named = Object.fromEntries(
    list.map(({ deviceId, identityKey, userId }) => [deviceId, { userId, identityKey }] as const),
  );
  const name = nameOf(state, conversationId);
  await alone(name, async () => {
    // Another tab may know others.
    const devices = { ...named, ...known.get(conversationId), ...(await readStored(state, name)) };
    assertCurrentMessageState(state);
    known.set(conversationId, devices);
    const stored: Stored = { version: 1, devices };
    const sealed = sealLocal(state.selfKey, utf8(JSON.stringify(stored)), contexts.localRecord(name));
    // Without room for it the list itself still names them, as long as they are there.
    await keyValue.setItem(name, JSON.stringify(sealed)).catch(() => {});
  });
}
