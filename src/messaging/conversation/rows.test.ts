/*
 * Checks that rows come newest first, and that a message between unchanged neighbours keeps the
 * very same row object.
 */
import type { MessageRecord } from '../messages/records';
import { rowsOf } from './rows';

it('draws only the new message and its neighbour again', () => {
  const messages = ['a', 'b', 'c'].map((id) => ({ id }) as MessageRecord);
  const before = rowsOf(messages);
  expect(before.map(({ message, previous, next }) => [previous?.id, message.id, next?.id])).toEqual([
    ['b', 'c', undefined],
    ['a', 'b', 'c'],
    [undefined, 'a', 'b'],
  ]);
  const after = rowsOf([...messages, { id: 'd' } as MessageRecord]);
  // Compared by identity: c has gained a newer neighbour.
  expect(after.map((row) => before.includes(row))).toEqual([false, false, true, true]);
});
