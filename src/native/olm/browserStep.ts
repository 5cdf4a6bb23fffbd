import { answerOf, endOf, namedValues, namesFrom } from '../indexedDb';
import type { Records, Step } from './records';

const database = namedValues('olm');

/**
 * One read-write transaction for each step. The browser lets one run at a time, also between tabs, and drops it whole
 * when the tab dies.
 */
export const browserStep: Step = async (work, how) => {
  const db = await database.open();
  const durability = how?.lasting ? 'strict' : 'relaxed';
  const transaction = db.transaction(database.STORE, 'readwrite', { durability });
  const ended = endOf(transaction);
  const store = transaction.objectStore(database.STORE);
  const records: Records = {
    get: (name) => answerOf<Uint8Array | undefined>(store.get(name)),
    async list(prefix) {
      const range = namesFrom(prefix);
      const [names, values] = await Promise.all([answerOf(store.getAllKeys(range)), answerOf(store.getAll(range))]);
      return names.map((name, at) => [name as string, values[at] as Uint8Array]);
    },
    names: (prefix) => answerOf(store.getAllKeys(namesFrom(prefix))) as Promise<string[]>,
    put: (name, value) => void store.put(value, name),
    delete: (name) => void store.delete(name),
  };
  try {
    const result = await work(records);
    await ended;
    return result;
  } catch (error) {
    ended.catch(() => {});
    try {
      transaction.abort();
    } catch {
      // It has ended already.
    }
    throw error;
  }
};
