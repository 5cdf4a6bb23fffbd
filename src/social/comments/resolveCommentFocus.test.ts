/*
 * Checks how a comment is reached when the list holds only a and b: directly, through its parent's
 * replies, or not at all.
 */
import { resolveCommentFocus } from './resolveCommentFocus';

it.each([
  ['b', null, { kind: 'scroll', index: 1, highlightId: 'b' }],
  ['reply', 'b', { kind: 'expand-replies', parentIndex: 1, parentId: 'b', highlightId: 'reply' }],
  ['reply', 'elsewhere', { kind: 'none' }],
  ['elsewhere', null, { kind: 'none' }],
])('brings %s below %s into view', (focusId, parentId, focus) =>
  expect(resolveCommentFocus({ itemIds: ['a', 'b'], focusId, parentId })).toEqual(focus),
);
