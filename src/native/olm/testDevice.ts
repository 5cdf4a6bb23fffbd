// A device for the tests of the engine: two tabs over one disk, and the one-time keys that the server holds for it.
import { randomBytes } from 'node:crypto';

import type { SecureStore } from '../secureStore/types';
import { createOlm } from './engine';
import { createMemoryStep } from './memoryStep';
import type { OlmEnvelope, OlmPeer } from './types';

export const random = (length: number) => new Uint8Array(randomBytes(length));

function createSecrets(): SecureStore {
  const kept = new Map<string, string>();
  return {
    get: async (name) => kept.get(name) ?? null,
    set: async (name, value) => void kept.set(name, value),
    delete: async (name) => void kept.delete(name),
  };
}

export async function createDevice(deviceId: string) {
  const accountId = `7:${deviceId}`;
  const secrets = createSecrets();
  let isDying = false;
  const step = createMemoryStep(new Map(), () => {
    if (!isDying) return;
    isDying = false;
    throw new Error('killed');
  });
  const openTabs = () => [createOlm({ step, secrets, random }), createOlm({ step, secrets, random })] as const;
  let tabs = openTabs();
  const { identityKey } = await tabs[0].openAccount({ accountId });
  const peer: OlmPeer = { deviceId, identityKey, sessionGeneration: 0 };
  const oneTimeKeys: string[] = [];

  return {
    accountId,
    /** What lies on its disk, by name. */
    readDisk: async () => new Map(await step((records) => records.list(''))),
    peer,
    olm: tabs[0],
    restart: () => void (tabs = openTabs()),
    dieInNextStep: () => void (isDying = true),
    async takeOneTimeKey() {
      if (oneTimeKeys.length === 0) {
        oneTimeKeys.push(...Object.values(await tabs[0].generateOneTimeKeys({ accountId, count: 40 })));
      }
      return oneTimeKeys.pop()!;
    },
    /** Null when the device couldn't be written to. */
    async write(
      to: OlmPeer,
      oneTimeKey: string | null,
      plaintext: string,
      tab: 0 | 1 = 0,
    ): Promise<OlmEnvelope | null> {
      const messages = [{ ...to, oneTimeKey, plaintext }];
      return (await tabs[tab].encryptForDevices({ accountId, messages })).envelopes[0] ?? null;
    },
    async read(from: OlmPeer, envelope: OlmEnvelope | null, serverMessageId: string, tab: 0 | 1 = 0): Promise<string> {
      const { messageType, ciphertext } = envelope!;
      const request = { accountId, ...from, messageType, ciphertext, serverMessageId, serverCreatedAt: '' };
      return (await tabs[tab].decryptEnvelope(request)).plaintext;
    },
  };
}
