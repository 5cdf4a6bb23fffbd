// What was written in the last moment of a page, before the database had it. It lies sealed, like the outbox itself.
import { secureRandomUuid } from '@/core/installation';
import { createAside } from '@/core/queue/aside';
import { asideUnder } from '@/core/queue/asideUnder';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import type { SealedLocalRecord } from '@/e2ee/device/sealing';
import { keyValue } from '@/native/keyValue';

import { readOutboxEntry, type MessageOutboxEntry } from './records';

const SEALED_AS = 'outbox-aside';

const prefixFor = (userId: number) => `@kavel-message-outbox-aside-v1:${userId}:`;

export const hasAside = async (userId: number): Promise<boolean> =>
  (await keyValue.listNames(prefixFor(userId))).length > 0;

/** Rejects when the device can't seal or read at this moment. `unstored` names what the database doesn't have yet. */
export async function openOutboxAside(userId: number, unstored: () => MessageOutboxEntry[]) {
  const seal = await messageE2eeCoordinator.openMessageLocalSealer(userId);

  async function open(stored: string): Promise<string> {
    try {
      const sealed = JSON.parse(stored) as SealedLocalRecord;
      return String(await messageE2eeCoordinator.openMessageLocalRecord(userId, SEALED_AS, sealed));
    } catch (error) {
      // The messaging device names its own failures, and those pass. What stays is a text that no key opens.
      if ((Object(error) as { code?: unknown }).code) throw error;
      return '[]';
    }
  }

  const aside = createAside<MessageOutboxEntry>(
    `${Date.now()}-${secureRandomUuid()}`,
    asideUnder(prefixFor(userId), (text) => JSON.stringify(seal(SEALED_AS, text)), open),
    unstored,
  );
  return {
    ...aside,
    take: (accept: (entries: MessageOutboxEntry[]) => void) =>
      aside.take((entries) => accept(entries.flatMap((entry) => readOutboxEntry(entry) ?? []))),
  };
}

export type OutboxAside = Awaited<ReturnType<typeof openOutboxAside>>;
