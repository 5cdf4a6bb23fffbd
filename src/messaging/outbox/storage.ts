import { alone } from '@/core/alone';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import type { SealedLocalRecord } from '@/e2ee/device/sealing';
import { keyValue } from '@/native/keyValue';

import { hasAside } from './aside';
import { readOutboxEntry, type MessageOutboxEntry } from './records';

const { openMessageLocalRecord, sealMessageLocalRecord } = messageE2eeCoordinator;

const queueKey = (userId: number) => `@kavel-message-outbox-v2:${userId}`;
const pendingKey = (userId: number) => `@kavel-message-outbox-pending-v1:${userId}`;
const SEALED_AS = 'outbox';

type Entries = readonly MessageOutboxEntry[];

/** Earlier versions kept the list as it was, without a seal. */
async function openQueue(userId: number, stored: string): Promise<unknown> {
  const value: unknown = JSON.parse(stored);
  const isSealed = (Object(value) as { version?: unknown }).version === 2;
  return isSealed ? openMessageLocalRecord(userId, SEALED_AS, value as SealedLocalRecord) : value;
}

/** Rejects when the queue can't be read at this moment: then nothing may take its place. */
async function readQueue(userId: number): Promise<Entries> {
  const stored = await keyValue.getItem(queueKey(userId));
  if (stored === null) return [];
  let list: unknown;
  try {
    list = await openQueue(userId, stored);
  } catch (error) {
    // The messaging device names its own failures, and those pass. What stays is a text that no key opens.
    if ((Object(error) as { code?: unknown }).code) throw error;
    console.warn('[messages] Ignored malformed persisted outbox.', error);
  }
  return Array.isArray(list) ? list.flatMap((entry: unknown) => readOutboxEntry(Object(entry) as object) ?? []) : [];
}

async function writeQueue(userId: number, entries: Entries): Promise<void> {
  const sealed = await sealMessageLocalRecord(userId, SEALED_AS, entries);
  // In this order the flag never denies what the queue holds.
  if (entries.length > 0) await keyValue.setItem(pendingKey(userId), '1');
  await keyValue.setItem(queueKey(userId), JSON.stringify({ version: 2, ...sealed }));
  if (entries.length === 0) await keyValue.setItem(pendingKey(userId), '0');
}

/**
 * Changes what waits to be sent, and gives what waits then. All tabs share one queue: each change works on what is
 * stored at that moment. Rejects when the device can't read or keep it.
 */
export const changeStoredOutbox = (userId: number, change: (entries: Entries) => Entries): Promise<Entries> =>
  alone(`message-outbox:${userId}`, async () => {
    const before = await readQueue(userId);
    const after = change(before);
    if (after !== before) await writeQueue(userId, after);
    return after;
  });

export const hasStoredOutbox = async (userId: number): Promise<boolean> =>
  userId > 0 && ((await keyValue.getItem(pendingKey(userId))) === '1' || (await hasAside(userId)));
