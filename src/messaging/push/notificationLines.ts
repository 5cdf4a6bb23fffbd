import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import type { SealedLocalRecord } from '@/e2ee/device/sealing';
import { keyValue } from '@/native/keyValue';
import type { ConversationLine } from '@/native/localNotifications/types';

const PREFIX = '@messageNotifCache:';
const MOST_LINES = 8;

const keyOf = (conversationId: string) => `${PREFIX}${conversationId}`;
/** Binds what is sealed to its conversation. */
const sealedAs = (conversationId: string) => `notification-lines:${conversationId}`;

async function readLines(conversationId: string): Promise<ConversationLine[]> {
  try {
    const stored: unknown = JSON.parse((await keyValue.getItem(keyOf(conversationId))) ?? '[]');
    const lines = Array.isArray(stored)
      ? stored
      : await messageE2eeCoordinator.openNotificationRecord(sealedAs(conversationId), stored as SealedLocalRecord);
    return Array.isArray(lines) ? lines : [];
  } catch {
    return [];
  }
}

/** The device needs not keep them: then the next notification says less. */
async function keepLines(conversationId: string, lines: readonly ConversationLine[]): Promise<void> {
  try {
    // These were encrypted on their way, so they don't lie open here either.
    const sealed = await messageE2eeCoordinator.sealNotificationRecord(sealedAs(conversationId), lines);
    await keyValue.setItem(keyOf(conversationId), JSON.stringify(sealed ?? lines));
  } catch (error) {
    console.warn('[push] Could not keep what a notification says.', error);
  }
}

/** Gives what the conversation's notification says from now on: its last lines, oldest first. */
export async function addLine(conversationId: string, line: ConversationLine): Promise<ConversationLine[]> {
  const lines = [...(await readLines(conversationId)), line].slice(-MOST_LINES);
  await keepLines(conversationId, lines);
  return lines;
}

export const forgetLines = (conversationId: string): Promise<void> => keyValue.removeItem(keyOf(conversationId));

export async function forgetAllLines(): Promise<void> {
  await keyValue.removeItems(await keyValue.listNames(PREFIX));
}
