import { formatCount } from '../formatCount';
import { formatRelative } from './formatRelative';
import { resolveCommentFocus } from './resolveCommentFocus';

it.each([
  [0, '0'],
  [999, '999'],
  [1000, '1.0k'],
  [1150, '1.2k'],
  [15_000, '15.0k'],
])('shortens the count %d to %s', (count, text) => expect(formatCount(count)).toBe(text));

const now = Date.parse('2026-06-15T12:00:00Z');
it.each([
  ['2026-06-15T12:00:30Z', 'now'],
  ['2026-06-15T11:59:01Z', 'now'],
  ['2026-06-15T11:00:01Z', '59m'],
  ['2026-06-14T12:00:01Z', '23h'],
  ['2026-06-08T12:00:01Z', '6d'],
  ['2026-06-08T12:00:00Z', new Date('2026-06-08T12:00:00Z').toLocaleDateString()],
  ['', ''],
])('says of %s how long ago it was: %s', (time, text) => expect(formatRelative(time, now)).toBe(text));

it.each([
  ['b', null, { kind: 'scroll', index: 1, highlightId: 'b' }],
  ['reply', 'b', { kind: 'expand-replies', parentIndex: 1, parentId: 'b', highlightId: 'reply' }],
  ['reply', 'elsewhere', { kind: 'none' }],
  ['elsewhere', null, { kind: 'none' }],
])('brings %s below %s into view', (focusId, parentId, focus) =>
  expect(resolveCommentFocus({ itemIds: ['a', 'b'], focusId, parentId })).toEqual(focus),
);
