import { formatCount } from '../formatCount';
import { resolveCommentFocus } from './resolveCommentFocus';

it.each([
  [0, '0'],
  [999, '999'],
  [1000, '1.0k'],
  [1150, '1.2k'],
  [15_000, '15.0k'],
])('shortens the count %d to %s', (count, text) => expect(formatCount(count)).toBe(text));

it.each([
  ['b', null, { kind: 'scroll', index: 1, highlightId: 'b' }],
  ['reply', 'b', { kind: 'expand-replies', parentIndex: 1, parentId: 'b', highlightId: 'reply' }],
  ['reply', 'elsewhere', { kind: 'none' }],
  ['elsewhere', null, { kind: 'none' }],
])('brings %s below %s into view', (focusId, parentId, focus) =>
  expect(resolveCommentFocus({ itemIds: ['a', 'b'], focusId, parentId })).toEqual(focus),
);
