/*
 * Checks how the message and conversation lists of `order.ts` are merged. Small factories build
 * records that differ only in what the order depends on: id, time, delivery status and sender. The
 * merge of messages is held against a slow, plain version of itself on made-up lists, then against
 * cases written by hand. Most results are compared as a string of ids, so content counts only
 * where whole objects are compared.
 */
import { normalizeLegacyMessage } from './plainMessage';
import { mergeConversationPage, upsertMessages } from './order';
import type { ConversationRecord, MessageRecord } from './records';

/**
 * Seconds above 59 roll over into minutes and hours, so `at(10_001)` is a valid time, 12:46:41.
 */
const at = (second: number) => new Date(Date.UTC(2027, 0, 1, 10, 0, second)).toISOString();
const message = (id: string, second: number, more: Partial<MessageRecord> = {}): MessageRecord => ({
  ...normalizeLegacyMessage({ id, createdAt: at(second), body: id }),
  ...more,
});
const ids = (list: readonly MessageRecord[]) => list.map(({ id }) => id).join(' ');

/** The plain way: each takes its place in a list that is sorted anew. */
function oneByOne(list: readonly MessageRecord[], incoming: readonly MessageRecord[]): MessageRecord[] {
  // Compares `clientMessageId` without the sender, which is enough here because none of the
  // generated messages has one.
  return incoming.reduce<MessageRecord[]>(
    (held, next) =>
      [
        ...held.filter(
          ({ id, clientMessageId }) => id !== next.id && !(clientMessageId && clientMessageId === next.clientMessageId),
        ),
        next,
      ].sort((a, b) => Date.parse(a.createdAt) - Date.parse(b.createdAt) || (a.id < b.id ? -1 : 1)),
    [...list],
  );
}

it('gives the same list as one message after another would', () => {
  let seed = 7;
  // A fixed seed gives the same 300 stories on every run, so a failure can be repeated. The first
  // step is 7 * 48271 = 337897, and `random(20)` makes 17 of it.
  const random = (below: number) => (seed = (seed * 48_271) % 2_147_483_647) % below;
  const some = (count: number) =>
    Array.from({ length: count }, () => {
      // Different ids can share a `clientMessageId`: 5 and 25 both get `sent-5`, while 27 gets
      // null because it divides by 3.
      const number = random(40);
      return message(String(number), random(20), { clientMessageId: number % 3 ? `sent-${number % 20}` : null });
    });
  for (let story = 0; story < 300; story++) {
    const held = oneByOne([], some(random(20)));
    // `upsertMessages` matches what comes in against the list, not against each other. Two
    // messages of one batch under the same name would both stay there, but not in `oneByOne`, so
    // only the first is kept.
    const incoming = some(random(12)).filter(
      ({ clientMessageId, id }, index, all) =>
        all.findIndex((one) => one.id === id || (clientMessageId && one.clientMessageId === clientMessageId)) === index,
    );
    expect(ids(upsertMessages(held, incoming))).toBe(ids(oneByOne(held, incoming)));
  }
});

it('keeps what is on its way below all that the server has, also when that has counted later', () => {
  const waiting = message('local:x', 2, { deliveryStatus: 'queued' });
  const failed = message('local:y', 1, { deliveryStatus: 'failed' });
  // The queued message stands last although its second, 2, is before 5. The failed one is sorted
  // by its time like any sent message.
  expect(ids(upsertMessages([waiting], [message('a', 5), failed]))).toBe('local:y a local:x');
});

it('takes the place of a waiting message, and leaves what has not changed as it is', () => {
  const [older, waiting] = [message('a', 1), message('local:x', 9, { clientMessageId: 'x', deliveryStatus: 'queued' })];
  const sent = message('b', 3, { clientMessageId: 'x' });
  const list = upsertMessages([older, waiting], [sent]);
  expect(list).toEqual([older, sent]);
  expect(list[0]).toBe(older);
  // The copies are new objects with equal content. `renew` gives back the held ones, so the very
  // same list has to come out.
  expect(upsertMessages(list, [{ ...sent }, { ...older }])).toBe(list);
});

it('leaves a message alone when somebody else sends one under the same `clientMessageId`', () => {
  // The sender is part of the name that `sentAs` builds: `1:x` and `2:x` don't match.
  const by = (id: number) => ({ clientMessageId: 'x', sender: { id, username: '', avatarUrl: null } });
  const own = message('a', 1, by(1));
  expect(ids(upsertMessages([own], [message('b', 2, by(2))]))).toBe('a b');
});

it('takes a new message among 10,000 in no time', () => {
  const long = Array.from({ length: 10_000 }, (_, index) => message(String(index), index));
  const start = process.cpuUsage();
  // Each round starts from the same `long`, which the call leaves as it is. The limit below is in
  // microseconds: 40 ms of processor time for one call on average.
  for (let count = 0; count < 20; count++) upsertMessages(long, [message('new', 10_001)]);
  // Not by the clock, which says nothing on a busy machine.
  expect(process.cpuUsage(start).user / 20).toBeLessThan(40_000);
});

const conversation = (id: string, second: number) =>
  ({ id, lastMessage: null, updatedAt: at(second) }) as ConversationRecord;

it.each([
  ['keeps what was loaded below the first page', ['a', 'b', 'c', 'd'], ['b', 'a'], 'b a c d', true],
  ['drops what the server has left out', ['a', 'b', 'c'], ['a', 'c'], 'a c', false],
  ['begins anew where both have nothing in common', ['a', 'b'], ['x', 'y'], 'x y', false],
])('%s', (_, held, page, expected, keepsBelow) => {
  // In the second case the page ends with c at 30. b, at 40, would have to be on it, so it counts
  // as gone and isn't kept as something further down.
  const seconds: Record<string, number> = { x: 60, y: 59, a: 50, b: 40, c: 30, d: 20 };
  const list = held.map((id) => conversation(id, seconds[id]!));
  // What comes first on a page has the newest activity.
  const fresh = page.map((id, index) => conversation(id, page[0] === 'b' ? 55 - index : seconds[id]!));
  const merged = mergeConversationPage(list, fresh);
  expect(merged.conversations.map(({ id }) => id).join(' ')).toBe(expected);
  expect(merged.keepsBelow).toBe(keepsBelow);
});
