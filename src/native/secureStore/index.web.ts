import { answerOf, endOf } from '../indexedDb';
import type { DeviceSecureStore } from './types';

// Values lie encrypted in IndexedDB. Their key is made once on this device, and no script can read it out.
const KEY = 'key';

const FORBIDDEN =
  "Your browser doesn't let this site keep anything, so you can't stay signed in. " +
  'Allow cookies and site data for it, then load the page again.';

interface StoredValue {
  iv: Uint8Array<ArrayBuffer>;
  text: ArrayBuffer;
}
interface Vault {
  db: IDBDatabase;
  key: CryptoKey;
}

let opening: Promise<Vault> | undefined;

async function openDb(): Promise<IDBDatabase> {
  const request = indexedDB.open('secure-store', 1);
  request.onupgradeneeded = () => {
    request.result.createObjectStore('keys');
    request.result.createObjectStore('values');
  };
  const db = await answerOf(request);
  // Its data are being cleared, here or by another tab. The next call opens it again.
  db.onclose = db.onversionchange = () => {
    db.close();
    opening = undefined;
  };
  return db;
}

async function findOrMakeKey(db: IDBDatabase): Promise<CryptoKey> {
  const find = (transaction: IDBTransaction) =>
    answerOf<CryptoKey | undefined>(transaction.objectStore('keys').get(KEY));

  const known = await find(db.transaction('keys'));
  if (known) return known;
  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  const transaction = db.transaction('keys', 'readwrite', { durability: 'strict' });
  // Another tab may have been faster: `add` then fails, and its key is the one to use.
  transaction.objectStore('keys').add(made, KEY).onerror = (event) => {
    event.preventDefault();
    event.stopPropagation();
  };
  const [kept] = await Promise.all([find(transaction), endOf(transaction)]);
  if (!kept) throw new Error('The secure store could not keep its key');
  return kept;
}

function openVault(): Promise<Vault> {
  if (!opening) {
    const started = openDb().then(async (db) => ({ db, key: await findOrMakeKey(db) }));
    started.catch(() => {
      if (opening === started) opening = undefined;
    });
    opening = started;
  }
  return opening;
}

/** Binds a value to its name, so that it can't be read under another one. */
const cipherFor = (name: string, iv: Uint8Array<ArrayBuffer>) => ({
  name: 'AES-GCM',
  iv,
  additionalData: new TextEncoder().encode(name),
});

async function write(db: IDBDatabase, change: (values: IDBObjectStore) => void): Promise<void> {
  const transaction = db.transaction('values', 'readwrite', { durability: 'strict' });
  change(transaction.objectStore('values'));
  await endOf(transaction);
}

export const secureStore = {
  async get(name: string) {
    const { db, key } = await openVault();
    const stored = await answerOf<StoredValue | undefined>(db.transaction('values').objectStore('values').get(name));
    if (stored === undefined) return null;
    return new TextDecoder().decode(await crypto.subtle.decrypt(cipherFor(name, stored.iv), key, stored.text));
  },
  async set(name: string, value: string) {
    const { db, key } = await openVault();
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const text = await crypto.subtle.encrypt(cipherFor(name, iv), key, new TextEncoder().encode(value));
    await write(db, (values) => values.put({ iv, text } satisfies StoredValue, name));
  },
  async delete(name: string) {
    const { db } = await openVault();
    await write(db, (values) => values.delete(name));
  },
  advice() {
    try {
      localStorage.getItem(KEY);
      return null;
    } catch {
      // Not even a look at it is allowed.
      return FORBIDDEN;
    }
  },
} satisfies DeviceSecureStore;
