/*
 * Reads one mixed record with `read`, to pin down which values pass as which type and what comes
 * in place of the others.
 */
import { read } from './fields';

it('reads a field by either name, as its own type', () => {
  const { text, number, numbers, flag, list, value } = read({
    id: 7,
    like_count: '12',
    likeCount: null,
    paceSPerKm: 'fast',
    is_mine: true,
    body: { text: 'x' },
    laps: [1, '2.5', null, 'fast', {}],
    tags: [{ name: 'a' }, null, 'b', { name: 'c' }],
  });
  // `likeCount` is null, so the lookup goes on to `like_count`, whose '12' becomes 12.
  expect([text('id'), number('likeCount'), flag('isMine')]).toEqual(['7', 12, true]);
  expect([text('body'), number('paceSPerKm', null), flag('id'), text('caption', null)]).toEqual([
    '',
    null,
    false,
    null,
  ]);
  expect(list('tags', (tag) => read(tag).text('name'))).toEqual(['a', 'c']);
  // An undefined that is passed on purpose wins over the defaults '' and 0.
  expect([number('likers', undefined), text('likers', undefined)]).toEqual([undefined, undefined]);
  expect([numbers('laps'), numbers('id'), numbers('likers')]).toEqual([[1, 2.5], [7], []]);
  expect([list('id', () => 1), value('likeCount'), read(null).number('id')]).toEqual([[], '12', 0]);
});
