/*
 * Tests what reactions, edits and deletions make of a message when they are noted first and laid
 * over it afterwards. Each test starts with empty changes and the message 'm', at which the events
 * aim.
 */
import { createMessageChanges } from './changes';
import { normalizeLegacyMessage } from './plainMessage';
import type { MessageControlEvent, MessageInnerPayload } from './records';

const [ME, FRIEND] = [1, 2];
/**
 * `lay` returns a message without `encryptedReactionActors` untouched, so the empty object is
 * needed.
 */
const message = (senderId: number) => ({
  ...normalizeLegacyMessage({ id: 'm', body: 'Hi', sender: { id: senderId } }),
  encryptedReactionActors: {},
});
/**
 * `second` must be a single digit, as it follows a 0 in the time. An empty `reactionEmoji` takes a
 * reaction back.
 */
const event = (eventType: string, actorUserId: number, second: number, more: Partial<MessageControlEvent> = {}) => ({
  eventType,
  targetMessageId: 'm',
  reactionEmoji: '',
  actorUserId,
  createdAt: `2027-01-01T10:00:0${second}Z`,
  payload: { body: 'Changed', kind: 'text' } as MessageInnerPayload,
  ...more,
});

it('keeps reactions until their message comes, the newest of each person', () => {
  const changes = createMessageChanges();
  // An older page comes later.
  changes.note(event('reaction', FRIEND, 5, { reactionEmoji: '💪' }));
  // Second 1 is older than second 5, so the friend's 💪 stays although this comes later.
  changes.note(event('reaction', FRIEND, 1, { reactionEmoji: '🔥' }));
  changes.note(event('reaction', ME, 2, { reactionEmoji: '💪' }));
  changes.note(event('reaction', 10, 2, { reactionEmoji: '👀' }));
  const laid = changes.lay(message(ME), ME);
  expect(laid).toMatchObject({
    myReaction: '💪',
    reactions: [
      { emoji: '💪', count: 2 },
      { emoji: '👀', count: 1 },
    ],
  });
  // Leaves 💪 with the friend alone, so both counts are 1.
  changes.note(event('reaction', ME, 6));
  expect(changes.lay(laid, ME)).toMatchObject({ myReaction: null, reactions: [{ count: 1 }, { count: 1 }] });
});

it('shows an own reaction at once, and takes it back when the server refuses it', () => {
  const changes = createMessageChanges();
  changes.expect('sent-1', { messageId: 'm', actorId: ME, emoji: '🔥' });
  const expected = changes.lay(message(FRIEND), ME);
  expect(expected.myReaction).toBe('🔥');
  expect(changes.settle('sent-1')).toBe('m');
  // The message laid before still carries 🔥; it goes because reactions are rebuilt from the known
  // events, not from the message.
  expect(changes.lay(expected, ME)).toMatchObject({ myReaction: null, reactions: [] });
});

// The friend wrote the message. Events are kept by actor and `lay` looks up the sender's, so those
// by ME have no effect.
it.each([
  ['edit', FRIEND, { body: 'Changed' }],
  ['edit', ME, { body: 'Hi' }],
  ['delete', FRIEND, { body: '', deletedAt: '2027-01-01T10:00:03Z' }],
  ['delete', ME, { body: 'Hi', deletedAt: null }],
])('lets only the sender %s a message (by %i)', (type, actor, expected) => {
  const changes = createMessageChanges();
  changes.note(event(type, actor, 3));
  expect(changes.lay(message(FRIEND), ME)).toMatchObject(expected);
});
