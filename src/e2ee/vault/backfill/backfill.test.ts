/** @jest-environment node */
import type { HttpRequest } from '@/native/http/types';
import { usePhones } from '@/testing/usePhones';

import type { RecoveryEnvelope } from '../../protocol/shapes';

jest.mock('@/native/olm', () => jest.requireActual('@/testing/quickOlm'));
/** Messages of which this device has no key. */
const mockLocked = new Set<string>();
const mockKey = new Uint8Array(32).fill(3);
// Jest lifts this above the imports and lets the factory use outer variables only if their names
// begin with `mock`. With `onContentKeyFound` doing nothing, envelopes are queued by the walk
// alone.
jest.mock('../../messages/contentKeys', () => ({
  onContentKeyFound() {},
  async contentKeyForMessage(_state: unknown, { id }: { id: string }) {
    // A plain error, which the walk takes as lasting: it marks the history as not whole and goes
    // on to the next message.
    if (mockLocked.has(id)) throw new Error('This device was not included in the encrypted message.');
    return mockKey;
  },
}));

const { newPhone, pass, userId } = usePhones('ana', async () => ({
  ...(await import('./run')),
  ...(await import('../rotation')),
  ...(await import('../setup')),
  ...(await import('../status')),
  ...(await import('../unlock')),
  ...(await import('../../messages/recoveryEnvelopes')),
  ...(await import('../../runtime/current')),
  ...(await import('../../runtime/prepare')),
  ...(await import('../../runtime/unlockedVault')),
  ...(await import('@/native/keyValue/fake')),
}));
type Phone = Awaited<ReturnType<typeof newPhone>>;

const PASSWORD = 'finch quarry tumble oboe';
/**
 * The server's page is smaller than the 100 messages a run asks for. At three pages a run, one run
 * covers 6 messages, so a history of 8 needs two.
 */
const PAGE = 2;

/** Answers with a history of so many messages, none of which can be recovered yet. */
function serveHistory(phone: Phone, count: number) {
  const waiting = Array.from({ length: count }, (_, at) => `message-${at}`);
  const envelopes = new Map<string, RecoveryEnvelope>();
  const history = {
    waiting,
    envelopes,
    requests: [] as string[],
    /** What it gives is the answer. */
    refuse: undefined as ((request: HttpRequest) => { status: number; body: string } | undefined) | undefined,
  };
  phone.intercept((request) => {
    const { pathname, searchParams } = new URL(request.url, 'http://localhost');
    if (!pathname.endsWith('/recovery/backfill/')) return undefined;
    history.requests.push(request.method);
    // Asked after the request was recorded, so refused requests are counted too.
    const other = history.refuse?.(request);
    if (other) return other;
    if (request.method === 'POST') {
      for (const { messageId, recoveryEnvelopes } of JSON.parse(request.body as string).entries) {
        envelopes.set(messageId, recoveryEnvelopes[0]);
      }
      return { status: 200, body: '{}' };
    }
    // The cursor is the last id of the page before: after `message-1` the search starts at index
    // 2. Without a cursor `indexOf` gives -1, and the start is 0.
    const start = waiting.indexOf(searchParams.get('cursor') ?? '') + 1;
    // Messages with an envelope drop out of the list, as the walk expects of the server. The
    // cursor is looked up in `waiting` instead, so it stays valid after its own message has
    // dropped out.
    const missing = waiting.slice(start).filter((id) => !envelopes.has(id));
    const results = missing.slice(0, Math.min(PAGE, Number(searchParams.get('limit'))));
    // With 8 missing, the first page ends in the cursor `message-1`; the page that takes the last
    // ones gives an empty cursor, which ends the walk.
    const nextCursor = missing.length > results.length ? results.at(-1) : '';
    const messages = results.map((id) => ({ id, conversation: 'conversation', clientMessageId: `client-${id}` }));
    return { status: 200, body: JSON.stringify({ results: messages, nextCursor }) };
  });
  return history;
}

/** A vault that has been rotated once, so that it has an earlier key. */
async function openRotatedVault(phone: Phone): Promise<void> {
  await phone.setupMessageRecovery(userId(), PASSWORD);
  await phone.resetMessageRecovery(userId(), PASSWORD);
}

const keysOf = async (phone: Phone) =>
  (await phone.unlockedRecoveryVault(await phone.stateFor(userId())))!.bundle.keys.length;
/** Of the vault's second epoch. */
const marksOf = (phone: Phone) =>
  [...phone.storedItems].filter(([name]) => /backfill.*:2$/.test(name)).map(([, value]) => value);

beforeEach(() => {
  mockLocked.clear();
  // Timeouts are faked, so the 500 and 1500 ms before planned runs elapse only when a test lets
  // them. What stays real keeps promises and I/O moving meanwhile.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate', 'Date', 'performance'] });
});
afterEach(() => jest.useRealTimers());

async function backfill(phone: Phone): Promise<void> {
  const run = phone.backfillMessageRecovery(userId());
  // Marks a rejection as handled while the time passes; the caller still gets it from the returned
  // promise. The 1000 ms let the pauses between pages end but stay below the 1500 ms before the
  // next run.
  run.catch(() => {});
  await pass(1000);
  return run;
}

it('makes a long history readable by itself, and then gives the earlier keys up', async () => {
  const phone = await newPhone();
  await openRotatedVault(phone);
  const history = serveHistory(phone, 4 * PAGE);
  await backfill(phone);
  // Three pages of two are sent, and the walk isn't at its end, so both keys have to stay.
  expect(history.envelopes.size).toBe(3 * PAGE);
  expect(await keysOf(phone)).toBe(2);

  // The second run goes on after `message-5` and sends the last two. A closing request then finds
  // nothing left, which allows the pruning and the mark `done`.
  await pass(2500);
  expect([...history.envelopes.keys()].sort()).toEqual(history.waiting);
  expect(await keysOf(phone)).toBe(1);
  expect(marksOf(phone)).toEqual(['done']);
  const { bundle } = (await phone.unlockedRecoveryVault(await phone.stateFor(userId())))!;
  const envelope = history.envelopes.get('message-7')!;
  const message = { conversationId: 'conversation', clientMessageId: 'client-message-7' };
  expect(phone.openMessageRecoveryEnvelope({ envelope, bundle, ...message })).toEqual(mockKey);
});

it('keeps the earlier keys for what it can not open, and does not try for ever', async () => {
  const phone = await newPhone();
  await openRotatedVault(phone);
  const history = serveHistory(phone, 4 * PAGE);
  for (const id of history.waiting) mockLocked.add(id);
  mockLocked.delete('message-1');
  await backfill(phone);
  // Two runs for each of two walks: the second one brings nothing.
  await pass(5500);
  // Runs start at about 0, 1500, 3000 and 4500 ms. The first walk sent `message-1`, so a second
  // one follows; that one sends nothing and ends the attempts.
  const { length } = history.requests;
  await pass(2000);
  expect(history.requests).toHaveLength(length);
  expect([...history.envelopes.keys()]).toEqual(['message-1']);
  expect(await keysOf(phone)).toBe(2);
  expect(marksOf(phone)).toEqual(['unopenable']);
});

it('goes on as soon as the vault is found open again, until it is done', async () => {
  const phone = await newPhone();
  const history = serveHistory(phone, 4 * PAGE);
  // Reception is lost after the first page, and then the app is closed.
  history.refuse = ({ url }) => (url.includes('cursor=') ? { status: 503, body: '' } : undefined);
  // Opening the vault plans the run by itself, so the history has to be served before this.
  await openRotatedVault(phone);
  await pass(2000);
  expect(history.envelopes.size).toBe(PAGE);
  await phone.deactivateMessageE2eeMemory();
  history.refuse = undefined;

  // Finding the vault open plans a run, which takes up the stored cursor: the three pages after
  // `message-1` bring the remaining 6 messages.
  await phone.getMessageRecoveryStatus(userId());
  await pass(3000);
  expect(history.envelopes.size).toBe(4 * PAGE);
  expect(marksOf(phone)).toEqual(['done']);
  const { length } = history.requests;
  // The mark `done` keeps the open vault from planning another run.
  await phone.getMessageRecoveryStatus(userId());
  await pass(2000);
  expect(history.requests).toHaveLength(length);
});

it('begins anew when its place in the list is refused', async () => {
  const phone = await newPhone();
  await openRotatedVault(phone);
  const history = serveHistory(phone, 2 * PAGE);
  history.refuse = ({ url }) => {
    if (!url.includes('cursor=')) return undefined;
    // Refuses only once. The walk then clears its stored cursor and plans another run, which
    // starts from the top and finds just the two messages still missing.
    history.refuse = undefined;
    return { status: 400, body: '{}' };
  };
  await backfill(phone);
  await pass(2000);
  expect(history.envelopes.size).toBe(2 * PAGE);
});

it('gives up when another device has replaced the vault', async () => {
  const phone = await newPhone();
  const other = await newPhone();
  await phone.setupMessageRecovery(userId(), PASSWORD);
  await other.unlockMessageRecovery(userId(), 'strong_passphrase_v1', PASSWORD);
  await other.resetMessageRecovery(userId(), PASSWORD);

  const history = serveHistory(phone, PAGE);
  const conflict = { status: 409, body: '{"code":"message_recovery_envelope_conflict"}' };
  // The conflict asks for a restart, but this phone's vault no longer matches the server's record,
  // so no further run is planned.
  history.refuse = ({ method }) => (method === 'POST' ? conflict : undefined);
  await backfill(phone);
  const { length } = history.requests;
  await pass(2000);
  expect(history.requests).toHaveLength(length);
});

it('sends again what got lost', async () => {
  const phone = await newPhone();
  await phone.setupMessageRecovery(userId(), PASSWORD);
  const history = serveHistory(phone, 1);
  history.refuse = ({ method }) => (method === 'POST' ? { status: 503, body: '' } : undefined);
  // The flush fails within the walk and again at the end of the run, which makes the run reject.
  // Each time the envelope goes back into the queue.
  await expect(backfill(phone)).rejects.toThrow();
  history.refuse = undefined;
  // It is waiting still, though the server no longer lists it.
  history.waiting.length = 0;
  await backfill(phone);
  expect(history.envelopes.size).toBe(1);
});
