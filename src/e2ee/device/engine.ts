import { olm } from '@/native/olm';
import type { OlmEnvelope, OlmMessage, OlmPeer, OneTimeKeys } from '@/native/olm/types';

import { MESSAGE_DEVICE_CAPABILITIES } from '../protocol/labels';
import { isSignedBy } from '../protocol/signatures';

/** How many are made at a time. */
export const ONE_TIME_KEY_BATCH = 40;

/** The only kind of engine whose account may be replaced by a fresh one. */
export const ANDROID_NATIVE_OLM_ENGINE = MESSAGE_DEVICE_CAPABILITIES[2];

/** The sessions of one user on this installation. Each operation is kept at once, and whole. */
export interface MessageOlmEngine {
  readonly kind: typeof ANDROID_NATIVE_OLM_ENGINE;
  readonly identityKey: string;
  readonly signingKey: string;
  getUnpublishedOneTimeKeys(): Promise<OneTimeKeys>;
  generateOneTimeKeys(count: number): Promise<OneTimeKeys>;
  markOneTimeKeysPublished(oneTimeKeys: OneTimeKeys): Promise<void>;
  resetSessionsAndOneTimeKeys(count: number): Promise<{ oneTimeKeys: OneTimeKeys }>;
  hasSessions(devices: OlmPeer[]): Promise<Record<string, boolean>>;
  encryptForDevices(messages: OlmMessage[]): Promise<{ envelopes: OlmEnvelope[]; skippedDeviceIds: string[] }>;
  decryptEnvelope(
    envelope: OlmPeer & OlmEnvelope & { serverMessageId: string; serverCreatedAt: string },
  ): Promise<{ plaintext: string }>;
  forgetMessage(serverMessageId: string): Promise<void>;
  sign(text: string): Promise<string>;
  /** Rejects unless the signature is valid. */
  verify(signingKey: string, text: string, signature: string): Promise<void>;
  /** Resolves once nothing is being done with the account. */
  close(): Promise<void>;
}

/** Opens the account, or makes it when there is none. */
export async function createMessageOlmEngine(accountId: string): Promise<MessageOlmEngine> {
  // With its first keys, so that one registration is enough for a new device.
  const { identityKey, signingKey } = await olm.openAccount({ accountId, oneTimeKeys: ONE_TIME_KEY_BATCH });
  return {
    kind: ANDROID_NATIVE_OLM_ENGINE,
    identityKey,
    signingKey,
    getUnpublishedOneTimeKeys: () => olm.getUnpublishedOneTimeKeys({ accountId }),
    generateOneTimeKeys: (count) => olm.generateOneTimeKeys({ accountId, count }),
    markOneTimeKeysPublished: (oneTimeKeys) => olm.markOneTimeKeysPublished({ accountId, oneTimeKeys }),
    resetSessionsAndOneTimeKeys: (count) => olm.resetSessionsAndOneTimeKeys({ accountId, count }),
    hasSessions: (devices) => olm.hasSessions({ accountId, devices }),
    encryptForDevices: (messages) => olm.encryptForDevices({ accountId, messages }),
    decryptEnvelope: (envelope) => olm.decryptEnvelope({ accountId, ...envelope }),
    forgetMessage: (serverMessageId) => olm.forgetMessage({ accountId, serverMessageId }),
    sign: async (text) => (await olm.sign({ accountId, text })).signature,
    async verify(key, text, signature) {
      if (!isSignedBy(key, text, signature)) throw new Error('The signature is not valid.');
    },
    close: () => olm.barrier({ accountId }),
  };
}
