// What the browser's facilities share to keep their data in IndexedDB.

import { afterWaking } from './afterWaking';

/** A browser that takes longer than this to find something doesn't answer at all, and the start of the app waits for it. */
const PATIENCE_MS = 4_000;
const ONCE_MORE_MS = 300;
let isHanging = false;

export const answerOf = <Result>(request: IDBRequest<Result>): Promise<Result> =>
  new Promise((resolve, reject) => {
    let isLate = false;
    const stopWaiting = afterWaking(isHanging ? ONCE_MORE_MS : PATIENCE_MS, () => {
      isLate = true;
      // One long wait is enough, also where only some of its answers are missing.
      isHanging = true;
      reject(new Error("The browser's database does not answer"));
    });
    const hear = () => {
      stopWaiting();
      // It was only slow.
      if (isLate) isHanging = false;
    };
    request.onsuccess = () => {
      hear();
      resolve(request.result);
    };
    request.onerror = () => {
      hear();
      reject(request.error);
    };
  });

/** Resolves when everything in the transaction is kept; otherwise nothing of it is. */
export const endOf = (transaction: IDBTransaction): Promise<void> =>
  new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error('The browser kept nothing of a change'));
  });

/** Everything whose name begins so. */
export const namesFrom = (prefix: string): IDBKeyRange => IDBKeyRange.bound(prefix, `${prefix}\uffff`);

/**
 * A database with one store of named values. It opens when it is first asked for, and again after its data were cleared
 * or it failed. `prepare` runs before anybody gets to use it.
 */
export function namedValues(database: string, prepare?: (db: IDBDatabase) => Promise<void>) {
  const STORE = 'values';
  let opening: Promise<IDBDatabase> | undefined;

  async function open(): Promise<IDBDatabase> {
    const request = indexedDB.open(database, 1);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE);
    const db = await answerOf(request);
    db.onclose = db.onversionchange = () => {
      db.close();
      opening = undefined;
    };
    await prepare?.(db);
    return db;
  }

  return {
    STORE,
    open(): Promise<IDBDatabase> {
      if (!opening) {
        const started = open();
        started.catch(() => {
          if (opening === started) opening = undefined;
        });
        opening = started;
      }
      return opening;
    },
  };
}
