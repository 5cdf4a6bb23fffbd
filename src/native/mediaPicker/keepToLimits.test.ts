/*
 * Checks a choice against both a number and a length, with null standing for an item that couldn't
 * be read.
 */
import { keepToLimits } from './keepToLimits';
import type { PickedMedia } from './types';

const photo = (uri: string): PickedMedia => ({ type: 'image', uri, width: 4, height: 3 });
const video = (uri: string, durationMs: number): PickedMedia => ({ ...photo(uri), type: 'video', durationMs });

it('keeps what fits, in order, and says what it left out', () => {
  // Null and 'long' take up none of the three places, so 'b' still fits; 'c' is the fourth and
  // goes uncounted.
  const chosen = [photo('a'), null, video('long', 61_000), video('minute', 60_040), photo('b'), photo('c')];
  const { media, ...leftOut } = keepToLimits(chosen, { count: 3, videoSeconds: 60 });
  expect(media.map(({ uri }) => uri)).toEqual(['a', 'minute', 'b']);
  expect(leftOut).toEqual({ tooLong: 1, unreadable: 1 });
});
