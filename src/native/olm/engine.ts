import type { RandomBytes } from '../random/types';
import type { SecureStore } from '../secureStore/types';
import { from64, to64 } from './base64';
import * as ratchet from './ratchet';
import type { Step } from './records';
import { sealRecords, type SealedRecords } from './sealedRecords';
import { ACCOUNT, canWriteTo, encryptFor, forgetOpened, openFrom, retireSessions, type KeptAccount } from './sessions';
import type { Olm, OlmEnvelope, OneTimeKeys } from './types';

const LASTING = { lasting: true };
/** Others may have been given any of them. Beyond this number the oldest goes. */
const MAX_ONE_TIME_KEYS = 1000;

/** Each account's records begin with its id, which never holds the sign. */
const prefixOf = (accountId: string) => `${accountId}|`;
const sealingKeyOf = (accountId: string) => `olmSealingKey:${accountId}`;

const publicKeys = (pairs: [string, ratchet.KeyPair][]): OneTimeKeys =>
  Object.fromEntries(pairs.map(([id, pair]) => [id, pair.public]));

function addOneTimeKeys(account: KeptAccount, count: number, random: RandomBytes) {
  const made = Array.from({ length: count }, (): [string, ratchet.KeyPair] => [
    to64(random(6)),
    ratchet.newKeyPair(random),
  ]);
  const oneTimeKeys = Object.fromEntries([...Object.entries(account.oneTimeKeys), ...made].slice(-MAX_ONE_TIME_KEYS));
  const unpublished = [...account.unpublished, ...made.map(([id]) => id)].filter((id) => id in oneTimeKeys);
  return { account: { ...account, oneTimeKeys, unpublished }, made: publicKeys(made) };
}

interface Means {
  step: Step;
  secrets: SecureStore;
  random: RandomBytes;
}

/** Every operation is one step: no killed tab, second tab or repeated message loses a text or uses a key twice. */
export function createOlm({ step, secrets, random }: Means): Olm {
  const removeRecords = (accountId: string) =>
    step(async (records) => {
      for (const name of await records.names(prefixOf(accountId))) records.delete(name);
    }, LASTING);

  async function getOrMakeSealingKey(accountId: string): Promise<string> {
    const known = await secrets.get(sealingKeyOf(accountId));
    if (known) return known;
    // What is left of a former account can't be read any more.
    await removeRecords(accountId);
    const made = to64(random(32));
    await secrets.set(sealingKeyOf(accountId), made);
    return made;
  }

  /** Only `openAccount` makes one: an operation that comes too late must not bring back a removed account. */
  async function withAccount<Result>(
    accountId: string,
    work: (records: SealedRecords, account: KeptAccount) => Promise<Result>,
    how?: { lasting: boolean },
  ): Promise<Result> {
    const key = await secrets.get(sealingKeyOf(accountId));
    return step(async (plain) => {
      const records = key && sealRecords(plain, prefixOf(accountId), from64(key), random);
      const account = records && (await records.read<KeptAccount>(ACCOUNT));
      if (!account) throw new Error('This device has no such encryption account');
      return work(records, account);
    }, how);
  }

  return {
    async openAccount({ accountId, oneTimeKeys = 0 }) {
      const key = from64(await getOrMakeSealingKey(accountId));
      return step(async (plain) => {
        const records = sealRecords(plain, prefixOf(accountId), key, random);
        let account = await records.read<KeptAccount>(ACCOUNT);
        if (!account) {
          const [identity, signing] = [ratchet.newKeyPair(random), ratchet.newSigningPair(random)];
          const bare = { identity, signing, oneTimeKeys: {}, unpublished: [] };
          account = addOneTimeKeys(bare, oneTimeKeys, random).account;
          records.write(ACCOUNT, account);
        }
        return { identityKey: account.identity.public, signingKey: account.signing.public };
      }, LASTING);
    },

    hasAccount: ({ accountId }) =>
      step(async (records) => ({ available: (await records.get(prefixOf(accountId) + ACCOUNT)) !== undefined })),

    // Its turn comes after all that were asked for before.
    barrier: ({ accountId }) => step(async (records) => void (await records.get(prefixOf(accountId) + ACCOUNT))),

    async removeAccount({ accountId }) {
      await removeRecords(accountId);
      await secrets.delete(sealingKeyOf(accountId));
    },

    getUnpublishedOneTimeKeys: ({ accountId }) =>
      withAccount(accountId, async (_, { oneTimeKeys, unpublished }) =>
        publicKeys(unpublished.map((id) => [id, oneTimeKeys[id]!])),
      ),

    generateOneTimeKeys: ({ accountId, count }) =>
      withAccount(
        accountId,
        async (records, known) => {
          const { account, made } = addOneTimeKeys(known, count, random);
          records.write(ACCOUNT, account);
          return made;
        },
        LASTING,
      ),

    markOneTimeKeysPublished: ({ accountId, oneTimeKeys }) =>
      withAccount(accountId, async (records, account) => {
        const unpublished = account.unpublished.filter((id) => !(id in oneTimeKeys));
        records.write(ACCOUNT, { ...account, unpublished });
      }),

    resetSessionsAndOneTimeKeys: ({ accountId, count }) =>
      withAccount(
        accountId,
        async (records, known) => {
          await retireSessions(records);
          // Keys that the server gave out before it heard of this still open what comes with them.
          const { account, made } = addOneTimeKeys({ ...known, unpublished: [] }, count, random);
          records.write(ACCOUNT, account);
          return { oneTimeKeys: made };
        },
        LASTING,
      ),

    hasSessions: ({ accountId, devices }) =>
      withAccount(accountId, async (records) => {
        const answers: Record<string, boolean> = {};
        for (const device of devices) answers[device.deviceId] = await canWriteTo(records, device);
        return answers;
      }),

    encryptForDevices: ({ accountId, messages }) =>
      withAccount(
        accountId,
        async (records, account) => {
          const made: (OlmEnvelope | null)[] = [];
          for (const message of messages) made.push(await encryptFor(records, account, message, random));
          return {
            envelopes: made.filter((envelope) => envelope !== null),
            skippedDeviceIds: messages.filter((_, at) => made[at] === null).map(({ deviceId }) => deviceId),
          };
        },
        // On disk before anybody sees the message, so that no later one can use the same key.
        LASTING,
      ),

    decryptEnvelope: ({ accountId, serverMessageId, messageType, ciphertext, ...peer }) =>
      withAccount(accountId, async (records, account) => ({
        plaintext: await openFrom(records, account, peer, { messageType, ciphertext }, serverMessageId),
      })),

    forgetMessage: ({ accountId, serverMessageId }) =>
      withAccount(accountId, (records) => forgetOpened(records, serverMessageId)),

    sign: ({ accountId, text }) =>
      withAccount(accountId, async (_, account) => ({ signature: ratchet.sign(account, text) })),
  };
}
