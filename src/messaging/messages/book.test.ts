/*
 * Tests how the message book gets a photo whose fetching fails, both on request and by its own
 * timed tries. A plain object in a closure serves as the store, and the coordinator's method is
 * mocked to fail or succeed. What counts is the url the photo ends with and how often it was asked
 * for.
 */
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { settle } from '@/testing/answers';

import { createMessageBook } from './book';
import type { NormalizedMessageEvent } from './fromServer';
import type { MessageAccess, MessageState } from './state';

const message = { id: 'm', createdAt: '', attachments: [{ fileUrl: null }], reactions: [] };
/**
 * Without a `file`, `add` would fetch nothing.
 */
const lake = { type: 'message', message, file: {} } as unknown as NormalizedMessageEvent;

function openBook() {
  let state = { messagesByConversation: {} } as MessageState;
  const set = (change: object | ((now: MessageState) => object)) =>
    (state = { ...state, ...(typeof change === 'function' ? change(state) : change) });
  const book = createMessageBook({ get: () => state, set, isCurrent: () => true } as unknown as MessageAccess);
  return { book, photo: () => state.messagesByConversation.a?.[0]?.attachments[0]?.fileUrl };
}

beforeEach(() => void jest.spyOn(console, 'warn').mockImplementation(() => {}));

it('asks again for a photo that got lost on its way', async () => {
  const { book, photo } = openBook();
  const materialize = jest.spyOn(messageE2eeCoordinator, 'materializeMessageAttachment');

  materialize.mockRejectedValueOnce(new Error('Network request failed'));
  book.add('a', [lake]);
  await settle();
  materialize.mockResolvedValue({ uri: 'file:///cache/lake.jpg' } as never);
  // The book's own next try comes after 500 ms, so the second call is this one.
  book.fetchMissingFiles();
  await settle();
  expect(photo()).toBe('file:///cache/lake.jpg');

  // `showFile` would reach the mock before its first await, so the count can be checked at once:
  // still 2, as nothing is missing any more.
  book.fetchMissingFiles();
  expect(materialize).toHaveBeenCalledTimes(2);
});

it('fetches a photo by itself where only some of them get lost, and leaves one that nobody has', async () => {
  jest.useFakeTimers();
  // Two failures: tries at 0 and 500 ms fail, the one at 2500 ms succeeds. With 99, the first try
  // and five more fail, the last at 52.5 s, which makes 6 calls.
  for (const [failures, isThere] of [
    [2, true],
    [99, false],
  ] as const) {
    const { book, photo } = openBook();
    const materialize = jest.spyOn(messageE2eeCoordinator, 'materializeMessageAttachment').mockClear();
    materialize.mockResolvedValue({ uri: 'file:///cache/lake.jpg' } as never);
    for (let at = 0; at < failures; at += 1) materialize.mockRejectedValueOnce(new Error('Network request failed'));
    book.add('a', [lake]);
    await jest.advanceTimersByTimeAsync(600_000);
    expect(photo()).toBe(isThere ? 'file:///cache/lake.jpg' : null);
    expect(materialize.mock.calls.length).toBeLessThan(10);
    // Also drops the rejections still queued, 93 after the second round.
    materialize.mockReset();
  }
});
