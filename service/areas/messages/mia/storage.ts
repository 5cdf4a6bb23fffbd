/*
 * Keeps named byte strings as base64 rows of one table and offers them in two shapes. The
 * synchronous `records` reads and writes bytes, and the asynchronous `secrets` goes through
 * `records` with its text turned into bytes. Both share the table, so iterating over `records`
 * also yields the rows of secrets, under their prefixed names.
 */
import { fromBase64, textOf, toBase64, utf8 } from '../../../../src/e2ee/protocol';
import type { Stored } from '../../../../src/native/olm/memoryStep';
import type { SecureStore } from '../../../../src/native/secureStore/types';
import type { Data } from '../../../data';
import { defineTable } from '../../../table';

interface Kept {
  id: string;
  name: string;
  /** In base64. */
  value: string;
}

const miasPhone = defineTable<Kept>('miasPhone', String);

/** What Mia's messaging device keeps, among the service's data: both begin anew together. */
export function openStorage(data: Data): { records: Stored; secrets: SecureStore } {
  const table = data.table(miasPhone);
  const rowOf = (name: string) => table.having('name', name)[0];
  const records: Stored = {
    get(name) {
      const row = rowOf(name);
      return row && fromBase64(row.value);
    },
    set(name, bytes) {
      // Looks for the row first, because `rowOf` takes the first match: a second row with the same
      // name would never be read.
      const [row, value] = [rowOf(name), toBase64(bytes)];
      if (row) table.update(row.id, { value });
      else table.insert({ name, value });
    },
    delete(name) {
      const row = rowOf(name);
      if (row) table.remove(row.id);
    },
    *[Symbol.iterator]() {
      for (const { name, value } of table.all()) yield [name, fromBase64(value)] as [string, Uint8Array];
    },
  };

  const secretOf = (name: string) => `secret:${name}`;
  const secrets: SecureStore = {
    async get(name) {
      const bytes = records.get(secretOf(name));
      // Null means that there is no row; an empty secret still gives an array, which is truthy.
      return bytes ? textOf(bytes) : null;
    },
    set: async (name, value) => records.set(secretOf(name), utf8(value)),
    delete: async (name) => records.delete(secretOf(name)),
  };
  return { records, secrets };
}
