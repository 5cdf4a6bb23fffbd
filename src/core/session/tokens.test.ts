/*
 * Runs the token storage against in-memory fakes of the secure key store and the plain key-value
 * store, and checks which of the two a value comes from, what a failed write or deletion leaves
 * behind, and how a hanging key store is handled. The cases make a fake fail by setting its
 * failure hook, then compare what is read with what the fakes hold. Only the fakes are emptied
 * between cases: what the token module itself remembers, such as deleted names and given warnings,
 * carries over.
 */
import { keyValueFailure, storedItems } from '@/native/keyValue/fake';
import { secureStore, secureStoreFailure, storedSecrets } from '@/native/secureStore/fake';

import { deleteStoredToken, getStoredToken, readStoredToken, renewStoredToken, setStoredToken } from './tokens';

const PLAIN = '@trenix-token-fallback:accessToken';
const locked = new Error('Keystore is locked');
let warn: jest.SpyInstance;

beforeEach(() => {
  warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  warn.mockClear();
  storedItems.clear();
  storedSecrets.clear();
  secureStoreFailure.onRead = secureStoreFailure.onWrite = keyValueFailure.onWrite = undefined;
});

it.each([
  { title: 'the secure value first', secret: 'new', plain: 'old', get: 'new', read: 'new' },
  { title: "else an earlier version's plain value", plain: 'old', get: 'old', read: 'old' },
  {
    title: 'the plain value when the key store fails',
    failing: true,
    secret: 'new',
    plain: 'old',
    get: 'old',
    read: 'old',
  },
  { title: 'nothing when there is nothing', get: null, read: null },
  { title: 'nothing, or the failure, when the key store fails', failing: true, secret: 'new', get: null, read: locked },
])('reads $title', async ({ failing, secret, plain, get, read }) => {
  if (secret) storedSecrets.set('accessToken', secret);
  if (plain) storedItems.set(PLAIN, plain);
  if (failing) secureStoreFailure.onRead = locked;
  expect(await getStoredToken('accessToken')).toBe(get);
  // The caught failure becomes the result, so one `toBe` covers values and rejections alike. Only
  // the last row tells the two readers apart: null from one, `locked` from the other.
  expect(await readStoredToken('accessToken').catch((error: unknown) => error)).toBe(read);
});

it('stores nothing in plain when the key store fails, and warns once', async () => {
  storedItems.set(PLAIN, 'old');
  secureStoreFailure.onWrite = locked;
  for (let time = 0; time < 3; time += 1) {
    await expect(setStoredToken('accessToken', 'new')).rejects.toBe(locked);
  }
  expect(storedItems.size).toBe(0);
  // Three failed writes give one warning, because operation, name and message are the same. That
  // memory outlives a case, so an earlier case failing a write with this same message would leave
  // no call here.
  expect(warn.mock.calls).toEqual([['Token storage write failed for accessToken', locked]]);
});

it('deletes the plain value too, whatever the key store does, and says when it could not', async () => {
  storedItems.set(PLAIN, 'old');
  secureStoreFailure.onWrite = locked;
  await deleteStoredToken('accessToken');
  expect(storedItems.has(PLAIN)).toBe(false);

  // Now the deletion marker can't be written either. That failure is swallowed; the rejection
  // comes from removing the plain value.
  keyValueFailure.onWrite = new Error('Disk full');
  await expect(deleteStoredToken('accessToken')).rejects.toThrow('Disk full');
});

it('reads no more what the key store failed to delete, until there is a new value', async () => {
  await setStoredToken('accessToken', 'old');
  secureStoreFailure.onWrite = locked;
  await deleteStoredToken('accessToken');
  expect(storedSecrets.get('accessToken')).toBe('old');
  // The old secret is still there, but the deletion marker outranks it.
  expect(await readStoredToken('accessToken')).toBeNull();

  secureStoreFailure.onWrite = undefined;
  await setStoredToken('accessToken', 'new');
  expect(await readStoredToken('accessToken')).toBe('new');
});

it('a deletion wins over a slower write that was asked for before it', async () => {
  const set = secureStore.set;
  jest.spyOn(secureStore, 'set').mockImplementationOnce(async (...item) => {
    // Without turns, the deletion would finish during these 5 ms and the write would then bring
    // the token back.
    await new Promise((resolve) => setTimeout(resolve, 5));
    return set(...item);
  });
  await Promise.all([setStoredToken('accessToken', 'new'), deleteStoredToken('accessToken')]);
  expect(storedSecrets.size).toBe(0);
});

it('uses a renewed token that could not be stored, until somebody signs in or out', async () => {
  await setStoredToken('accessToken', 'old');
  secureStoreFailure.onWrite = new Error('Disk full');
  await renewStoredToken('accessToken', 'renewed');
  expect(await readStoredToken('accessToken')).toBe('renewed');
  await deleteStoredToken('accessToken');
  expect(await readStoredToken('accessToken')).toBeNull();
});

it('takes a key store that never answers for one that fails, and waits for it only once', async () => {
  jest.useFakeTimers();
  let answer = (_: string) => {};
  jest.spyOn(secureStore, 'get').mockImplementation(() => new Promise((resolve) => (answer = resolve)));
  // The catch is attached before the clock moves, so the rejection is never unhandled.
  const first = readStoredToken('accessToken').catch((error: Error) => error.message);
  await jest.advanceTimersByTimeAsync(4_000);
  expect(await first).toBe('The key store does not answer');
  await expect(readStoredToken('accessToken')).rejects.toThrow();

  // `answer` now belongs to the second read, which has already failed. Its late result is dropped,
  // but it ends the hanging state, so the next read waits again.
  answer('late');
  await jest.advanceTimersByTimeAsync(0);
  const next = readStoredToken('accessToken');
  await jest.advanceTimersByTimeAsync(0);
  answer('found');
  expect(await next).toBe('found');
  jest.useRealTimers();
  jest.restoreAllMocks();
});
