import { keyValue } from '@/native/keyValue';

import { keyFor, SAFETY_SEEN, SAFETY_VERIFIED } from '../device/storageKeys';
import { fetchRecipients } from '../messages/recipients';
import { conversationFingerprint, digitGroups } from '../protocol/vaultTexts';
import { assertCurrentMessageState } from '../runtime/current';
import { stateFor } from '../runtime/prepare';

/** What two people compare to know that the server gives both of them the same devices and vaults. */
export interface ConversationEncryptionInfo {
  /** Whether everybody can read encrypted messages by now; without that the other fields are empty. */
  ready: boolean;
  safetyNumber: string;
  deviceCount: number;
  /** Since the user saw the number, or marked it as compared. */
  devicesChanged: boolean;
  verified: boolean;
  fingerprint: string;
}

const notReady: ConversationEncryptionInfo = {
  ready: false,
  safetyNumber: '',
  deviceCount: 0,
  devicesChanged: false,
  verified: false,
  fingerprint: '',
};

const markKey = (prefix: string, userId: number, conversationId: string) =>
  keyFor(prefix, `${userId}:${conversationId}`);

export async function getConversationEncryptionInfo(
  userId: number,
  conversationId: string,
): Promise<ConversationEncryptionInfo> {
  const state = await stateFor(userId);
  const { ready, devices, recoveryVaults } = await fetchRecipients(state, conversationId);
  if (!ready) return notReady;

  const fingerprint = conversationFingerprint(conversationId, devices, recoveryVaults);
  const seenKey = markKey(SAFETY_SEEN, userId, conversationId);
  const [seen, verified] = await Promise.all([
    keyValue.getItem(seenKey),
    keyValue.getItem(markKey(SAFETY_VERIFIED, userId, conversationId)),
  ]);
  assertCurrentMessageState(state);
  if (seen === null) await keyValue.setItem(seenKey, fingerprint);
  return {
    ready,
    safetyNumber: digitGroups(fingerprint),
    deviceCount: devices.length,
    devicesChanged: seen !== null && seen !== fingerprint,
    verified: verified === fingerprint,
    fingerprint,
  };
}

/** The user has seen that the devices changed or, with `verified`, has compared the number. */
export async function acknowledgeConversationDevices(
  userId: number,
  conversationId: string,
  fingerprint: string,
  verified = false,
): Promise<void> {
  await keyValue.setItem(markKey(SAFETY_SEEN, userId, conversationId), fingerprint);
  if (verified) await keyValue.setItem(markKey(SAFETY_VERIFIED, userId, conversationId), fingerprint);
}
