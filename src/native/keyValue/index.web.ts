import { answerOf, endOf, namedValues, namesFrom } from '../indexedDb';
import type { KeyValueStore } from './types';

const database = namedValues('key-value', takeOverLocalStorage);

/**
 * A browser ends IndexedDB's work when the page goes, also work that was asked for a moment before. What is written to
 * localStorage stays. The next page takes it over from there.
 */
const LAST = 'last:';

/** On a full device it stays there. */
function readLocal(name: string): string | null {
  try {
    return localStorage.getItem(name);
  } catch {
    return null;
  }
}

function removeLocal(key: string): void {
  try {
    localStorage.removeItem(LAST + key);
    localStorage.removeItem(key);
  } catch {
    // Then nothing is in it either.
  }
}

/** Earlier versions kept everything there, where there is room for only 5 MB. What has been stored since is newer. */
async function takeOverLocalStorage(db: IDBDatabase): Promise<void> {
  let former: [string, string][];
  try {
    former = Object.entries(localStorage);
  } catch {
    return;
  }
  if (former.length === 0) return;
  const transaction = db.transaction(database.STORE, 'readwrite', { durability: 'strict' });
  const store = transaction.objectStore(database.STORE);
  for (const [name, value] of former) {
    if (name.startsWith(LAST)) {
      store.put(value, name.slice(LAST.length));
      continue;
    }
    store.add(value, name).onerror = (event) => {
      event.preventDefault();
      event.stopPropagation();
    };
  }
  try {
    await endOf(transaction);
  } catch (error) {
    // Whatever else is kept can be read all the same.
    console.warn('What was written last could not be taken over yet', error);
    return;
  }
  for (const [name, value] of former) if (localStorage.getItem(name) === value) localStorage.removeItem(name);
}

async function read<Result>(request: (store: IDBObjectStore) => IDBRequest<Result>): Promise<Result> {
  const db = await database.open();
  return answerOf(request(db.transaction(database.STORE).objectStore(database.STORE)));
}

async function write(change: (store: IDBObjectStore) => void): Promise<void> {
  const db = await database.open();
  const transaction = db.transaction(database.STORE, 'readwrite');
  const ended = endOf(transaction);
  change(transaction.objectStore(database.STORE));
  // Not left to the end of the work on this page, which may close before.
  transaction.commit();
  await ended;
}

export const keyValue = {
  getItem: async (key: string) =>
    readLocal(LAST + key) ?? (await read<string | undefined>((store) => store.get(key))) ?? readLocal(key),
  setItem: (key: string, value: string) => write((store) => store.put(value, key)),
  setItemAtOnce(key: string, value: string) {
    try {
      localStorage.setItem(LAST + key, value);
    } catch {
      // It is full, or not there. What it still has would be read in place of this.
      removeLocal(key);
      void keyValue.setItem(key, value).catch(() => {});
    }
  },
  removeItem: async (key: string) => {
    removeLocal(key);
    await write((store) => store.delete(key));
  },
  listNames: (prefix: string) => read((store) => store.getAllKeys(namesFrom(prefix))) as Promise<string[]>,
  async removeItems(keys: readonly string[]) {
    keys.forEach(removeLocal);
    await write((store) => {
      for (const key of keys) store.delete(key);
    });
  },
} satisfies KeyValueStore;
