/*
 * Checks how fresh and older pages are merged into the feed. Each post has a one-letter id, so a
 * whole list can be compared as a string together with its next offset.
 */
import { afterFollow } from './actions/follows';
import { emptyFeed, withNewest, withOlder, type Feed } from './feed';
import type { ActivityPostCard } from './records';

const cards = (ids: string) => [...ids].map((id) => ({ id })) as ActivityPostCard[];
const page = (ids: string, nextOffset: number | null) => ({ results: cards(ids), nextOffset });
const shown = ({ items, next }: Feed) => [items.map(({ id }) => id).join(''), next];

/**
 * The first page raises `beginning` from 0 to 1, so the second must be passed with 1 or it would
 * be dropped. The result is 'cdefghij' with offset 8.
 */
const twoPages = withOlder(withNewest(emptyFeed, page('cdef', 4), ''), page('ghij', 8), 1);

it.each([
  ['new posts', page('abcd', 4), '', 'abcdefghij', 10],
  ['a post that is gone', page('cefg', 4), '', 'cefghij', 7],
  ['too many new posts to meet the list', page('wxyz', 4), '', 'wxyz', 4],
  ['the end of the feed', page('cd', null), '', 'cd', null],
  ['another filter', page('cdeg', 4), 'text', 'cdeg', 4],
])('keeps the place in the list where it can: %s', (_, fresh, filter, ids, nextOffset) => {
  expect(shown(withNewest(twoPages, fresh, filter))).toEqual([ids, nextOffset]);
});

it('has each post once, and asks for the next page where the server begins it now', () => {
  // Only 'k' and 'l' are new, which makes ten posts; the smaller of 12 and 10 becomes the next
  // offset.
  const later = withOlder(twoPages, page('ijkl', 12), 1);
  expect(shown(later)).toEqual(['cdefghijkl', 10]);
});

it('drops a page that was asked for before the list began anew', () => {
  // No id is shared, so `beginning` goes from 1 to 2 and the older page no longer matches.
  const anew = withNewest(twoPages, page('wxyz', 4), '');
  expect(withOlder(anew, page('klmn', 12), twoPages.beginning)).toBe(anew);
});

it('reaches all posts of somebody who is followed since the whole feed was loaded', () => {
  const whole = withNewest(emptyFeed, page('cj', null), '');
  const followed = afterFollow(whole, { username: 'ben', desired: true });
  expect(shown(withNewest(followed, page('abcd', 4), ''))).toEqual(['abcd', 4]);
});
