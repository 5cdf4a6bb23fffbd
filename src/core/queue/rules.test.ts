/*
 * Checks the queue's decisions as plain functions on arrays of entries and a given time, without a
 * queue, storage or running clock. The first group lets new actions meet waiting ones, and the
 * second asks which entry may go next and when to wake for it. The rest covers the growing waits,
 * the counting of failures and the swap of a local item for the server's. The helpers build
 * entries whose numeric ids also give their age.
 */
import type { OutboxEntry, OutboxStrategy } from './records';
import {
  attemptsAfter,
  coalesce,
  nextSendableEntry,
  nextWakeAt,
  outboxRetryDelayMs,
  swapOptimisticEntity,
} from './rules';

/**
 * `createdAt` is the id as a number, so "1" is older than "2". Entries count as never sent unless
 * `fields` says otherwise.
 */
const entry = (id: string, fields: Partial<OutboxEntry> = {}): OutboxEntry => ({
  id,
  kind: 'like',
  payload: null,
  dedupeKey: null,
  status: 'queued',
  attempts: 0,
  createdAt: Number(id),
  updatedAt: 0,
  lastError: null,
  untried: true,
  ...fields,
});
/**
 * A `payload` in `fields` replaces the whole payload built here, with its baseline.
 */
const tap = (id: string, desired: boolean, fields: Partial<OutboxEntry> = {}) =>
  entry(id, { dedupeKey: 'like:7', payload: { postId: '7', desired, baseline: !desired }, ...fields });

describe('a new action', () => {
  const caption = (id: string, fields: Partial<OutboxEntry> = {}) => entry(id, { dedupeKey: 'caption:7', ...fields });
  // A request under way may already have arrived, so such an entry is no longer untried.
  const sending = { status: 'sending', untried: false } as const;

  it.each<[string, OutboxEntry[], OutboxStrategy, string[]]>([
    ['stands beside others', [caption('1'), caption('2')], 'append', ['1', '2']],
    ['replaces an older one, whatever its kind', [caption('1', { kind: 'x' }), caption('2')], 'replace', ['2']],
    ['replaces nothing without a key', [entry('1'), entry('2')], 'replace', ['1', '2']],
    ['leaves one alone that is being sent', [caption('1', sending), caption('2'), caption('3')], 'replace', ['1', '3']],
    ['vanishes with an older tap when they change nothing', [tap('1', true), tap('2', false)], 'toggle', []],
    [
      'stays when the older tap may have arrived',
      [tap('1', true, { untried: false }), tap('2', false)],
      'toggle',
      ['2'],
    ],
    ['stays while an older tap is being sent', [tap('1', true, sending), tap('2', false)], 'toggle', ['1', '2']],
    ['stays after a detour', [tap('1', true, sending), tap('2', false), tap('3', true)], 'toggle', ['1', '3']],
  ])('%s', (_, actions, strategy, left) => {
    // Adds the actions one by one to a list that starts empty, so each meets what the earlier ones
    // have left.
    const queued = actions.reduce<OutboxEntry[]>((entries, next) => coalesce(entries, next, strategy), []);
    expect(queued.map(({ id }) => id)).toEqual(left);
  });

  it('takes over what held before the first of several taps, and nothing else', () => {
    // Its baseline "none" differs from the false of the second tap, so the result shows whose was
    // kept. `username` must not come along.
    const following = tap('1', true, { payload: { username: 'ana', desired: 'requested', baseline: 'none' } });
    const [left] = coalesce([following], tap('2', true), 'toggle');
    expect(left?.payload).toEqual({ postId: '7', desired: true, baseline: 'none' });
  });
});

describe('the next action to send', () => {
  // The wait counts from `updatedAt`: after one failure at 10,000 the entry is due at 11,000. The
  // case with 9,000 is due exactly at the tested time and may already go.
  const failed = (id: string, attempts: number, fields: Partial<OutboxEntry> = {}) =>
    entry(id, { status: 'failed', attempts, updatedAt: 10_000, ...fields });

  it.each<[string, OutboxEntry[], string | undefined]>([
    ['is the oldest', [entry('2'), entry('1')], '1'],
    ['is none that is being sent', [entry('1', { status: 'sending' }), entry('2')], '2'],
    [
      'waits for one about the same thing that is being sent',
      [entry('1', { status: 'sending', dedupeKey: 'a' }), entry('2', { dedupeKey: 'a' })],
      undefined,
    ],
    ['passes one that waits for its next try', [failed('1', 1), entry('2')], '2'],
    ['is a failed one again after its delay', [failed('1', 1, { updatedAt: 9_000 }), entry('2')], '1'],
    [
      'never overtakes one about the same thing',
      [failed('1', 1, { dedupeKey: 'a' }), entry('2', { dedupeKey: 'a' })],
      undefined,
    ],
    ['does not wait for a clock that was set back', [failed('1', 1, { updatedAt: 99_000_000 })], '1'],
  ])('%s', (_, entries, next) => {
    expect(nextSendableEntry(entries, 10_000, () => true)?.id).toBe(next);
  });

  // Found by the random stories: the queue woke up without end.
  it('wakes nobody for an action that has to wait for an older one', () => {
    // The second entry was due at 11,000, which has passed, but it has to wait for the first. That
    // one is due at 10,000 plus 16,000.
    const entries = [failed('1', 5, { dedupeKey: 'a' }), failed('2', 1, { dedupeKey: 'a' })];
    expect(nextWakeAt(entries, 12_000, () => true)).toBe(26_000);
  });
});

it('waits longer after each failure, and lets silence alone end nothing', () => {
  // The wait doubles from one second; the sixth would be 32,000 and is cut to 30,000.
  expect([1, 2, 5, 6, 7].map(outboxRetryDelayMs)).toEqual([1000, 2000, 16_000, 30_000, 30_000]);
  // Without an answer the count stops at six, but a seven reached through answered failures isn't
  // lowered.
  expect([0, 5, 6, 7].map((attempts) => attemptsAfter(attempts, false))).toEqual([1, 6, 6, 7]);
  expect(attemptsAfter(7, true)).toBe(8);
});

it('puts the item of the server in the place of the one from the device', () => {
  const items = [{ id: 'a' }, { id: 'local:1' }, { id: '5' }];
  // The server's item is in the list already, so its old place is dropped and the id appears once.
  expect(swapOptimisticEntity(items, 'local:1', { id: '5' })).toEqual([{ id: 'a' }, { id: '5' }]);
  // Without a match the same array comes back, not an equal copy.
  expect(swapOptimisticEntity(items, 'local:2', { id: '5' })).toBe(items);
});
