import { afterWaking } from '@/native/afterWaking';
import { keyValue } from '@/native/keyValue';
import { secureStore } from '@/native/secureStore';

import { inTurn } from '../inTurn';

/** Earlier versions kept secrets here, in plain, when the key store failed. They are read and removed, never written. */
const plainNameOf = (name: string) => `@trenix-token-fallback:${name}`;
/** Says that a value counts as deleted, whatever the key store and an earlier version still have: a sign-out stays one. */
const deletedNameOf = (name: string) => `@trenix-token-deleted:${name}`;

const warned = new Set<string>();

function warnOnce(operation: 'read' | 'write' | 'delete', name: string, error: unknown): void {
  const failure = `${operation}:${name}:${error instanceof Error ? error.message : error}`;
  if (warned.has(failure)) return;
  warned.add(failure);
  console.warn(`Token storage ${operation} failed for ${name}`, error);
}

/** A key store that takes longer than this doesn't answer at all, and the start of the app waits for it. */
const PATIENCE_MS = 4_000;
let isHanging = false;

function askKeyStore<Result>(work: () => Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const giveUp = () => {
      isHanging = true;
      reject(new Error('The key store does not answer'));
    };
    // One wait is enough: until it answers again, it fails at once.
    if (isHanging) giveUp();
    const stopWaiting = afterWaking(PATIENCE_MS, giveUp);
    work()
      .then(resolve, reject)
      .finally(() => {
        stopWaiting();
        isHanging = false;
      });
  });
}

/** Renewed tokens that the key store refused to take. They are as good as stored ones until the app closes. */
const unstored = new Map<string, string>();

const readSecret = async (name: string) => unstored.get(name) ?? askKeyStore(() => secureStore.get(name));

interface Found {
  value: string | null;
  failures: unknown[];
}

async function find(name: string): Promise<Found> {
  const failures: unknown[] = [];
  for (const look of [() => readSecret(name), () => keyValue.getItem(plainNameOf(name))]) {
    try {
      const value = await look();
      if (value) return { value, failures };
    } catch (error) {
      warnOnce('read', name, error);
      failures.push(error);
    }
  }
  return { value: null, failures };
}

async function read(name: string): Promise<Found> {
  const [found, isDeleted] = await Promise.all([find(name), keyValue.getItem(deletedNameOf(name)).catch(() => null)]);
  return isDeleted ? { value: null, failures: [] } : found;
}

/** The stored text, or null; also null when the key store fails. */
export async function getStoredToken(name: string): Promise<string | null> {
  return (await read(name)).value;
}

/**
 * For those who would do harm by taking a failure for a missing value: rejects when nothing was found and not all
 * could be read. An earlier version's plain value is good enough even then, since whatever stores or deletes a name
 * removes that one too.
 */
export async function readStoredToken(name: string): Promise<string | null> {
  const { value, failures } = await read(name);
  if (!value && failures.length > 0) throw failures[0];
  return value;
}

const changeCount = new Map<string, number>();

/** Changes of one name happen in the order in which they were asked for, however long the key store takes for each. */
const changeInTurn = (name: string, change: () => Promise<void>) => inTurn(`token:${name}`, change);

const countChange = (name: string) => changeCount.set(name, (changeCount.get(name) ?? 0) + 1);

const deletedNames = new Set<string>();

/** Whether a token was deleted since the app started, also while the key store still works on it. */
export const isTokenDeleted = (name: string): boolean => deletedNames.has(name);

/**
 * Remembers a token as it is. The function it gives answers whether nobody has stored or deleted it since; a renewal
 * doesn't count. Asked right before `renewStoredToken`, it keeps a sign-out a sign-out.
 */
export function rememberToken(name: string): () => boolean {
  const remembered = changeCount.get(name);
  return () => changeCount.get(name) === remembered;
}

const store = (name: string, value: string): Promise<void> =>
  changeInTurn(name, async () => {
    try {
      await askKeyStore(() => secureStore.set(name, value));
      unstored.delete(name);
      // Unless somebody has signed out meanwhile.
      if (!deletedNames.has(name)) await keyValue.removeItem(deletedNameOf(name)).catch(() => {});
    } catch (error) {
      warnOnce('write', name, error);
      throw error;
    } finally {
      // The value just stored is read first, so a failure here does no harm.
      await keyValue.removeItem(plainNameOf(name)).catch(() => {});
    }
  });

/** Stores a newer token of the same session. Where the device has no room for it, it is used all the same. */
export async function renewStoredToken(name: string, value: string): Promise<void> {
  const isSame = rememberToken(name);
  await store(name, value).catch(() => {
    if (isSame()) unstored.set(name, value);
  });
}

/** Rejects when the key store fails. */
export function setStoredToken(name: string, value: string): Promise<void> {
  countChange(name);
  deletedNames.delete(name);
  unstored.delete(name);
  return store(name, value);
}

/**
 * From this very moment a start finds the value no more, also when the app closes before the key store has heard of it.
 * Either `deleteStoredToken` or `showStoredToken` follows.
 */
export function hideStoredToken(name: string): void {
  deletedNames.add(name);
  keyValue.setItemAtOnce(deletedNameOf(name), 'true');
}

export async function showStoredToken(name: string): Promise<void> {
  deletedNames.delete(name);
  await keyValue.removeItem(deletedNameOf(name));
}

export function deleteStoredToken(name: string): Promise<void> {
  countChange(name);
  deletedNames.add(name);
  unstored.delete(name);
  return changeInTurn(name, async () => {
    const leftovers = [plainNameOf(name)];
    try {
      await askKeyStore(() => secureStore.delete(name));
      leftovers.push(deletedNameOf(name));
    } catch (error) {
      warnOnce('delete', name, error);
      await keyValue.setItem(deletedNameOf(name), 'true').catch(() => {});
    }
    await keyValue.removeItems(leftovers);
  });
}
