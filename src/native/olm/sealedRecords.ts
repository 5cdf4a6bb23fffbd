import { xchacha20poly1305 } from '@noble/ciphers/chacha.js';
import { concatBytes, utf8ToBytes as utf8 } from '@noble/hashes/utils.js';

import type { RandomBytes } from '../random/types';
import type { Records } from './records';

const NONCE_LENGTH = 24;

/** The records of one account, by names of its own. */
export interface SealedRecords {
  read<Value>(name: string): Promise<Value | undefined>;
  /** Names and values of all whose name begins so. */
  list<Value>(prefix: string): Promise<[string, Value][]>;
  names(prefix: string): Promise<string[]>;
  write(name: string, value: unknown): void;
  delete(name: string): void;
}

/** A value opens only under its own name, so nobody can swap two of them. */
export function sealRecords(records: Records, account: string, key: Uint8Array, random: RandomBytes): SealedRecords {
  const fullName = (name: string) => account + name;
  const seal = (name: string, value: unknown) => {
    const nonce = random(NONCE_LENGTH);
    return concatBytes(nonce, xchacha20poly1305(key, nonce, utf8(name)).encrypt(utf8(JSON.stringify(value))));
  };
  const unseal = <Value>(name: string, bytes: Uint8Array) => {
    const nonce = bytes.subarray(0, NONCE_LENGTH);
    const text = xchacha20poly1305(key, nonce, utf8(name)).decrypt(bytes.subarray(NONCE_LENGTH));
    return JSON.parse(new TextDecoder().decode(text)) as Value;
  };
  return {
    async read<Value>(name: string) {
      const bytes = await records.get(fullName(name));
      return bytes && unseal<Value>(fullName(name), bytes);
    },
    async list<Value>(prefix: string) {
      const found = await records.list(fullName(prefix));
      return found.map(([name, bytes]) => [name.slice(account.length), unseal<Value>(name, bytes)]);
    },
    names: async (prefix) => (await records.names(fullName(prefix))).map((name) => name.slice(account.length)),
    write: (name, value) => records.put(fullName(name), seal(fullName(name), value)),
    delete: (name) => records.delete(fullName(name)),
  };
}
