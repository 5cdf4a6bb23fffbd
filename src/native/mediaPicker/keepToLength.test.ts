/*
 * Checks the sorting of a mixed choice: photos pass, videos are judged by their length.
 */
import { keepToLength } from './keepToLength';
import type { PickedMedia } from './types';

const photo = (uri: string): PickedMedia => ({ type: 'image', uri });
const video = (uri: string, durationMs?: number): PickedMedia => ({ type: 'video', uri, durationMs });

it('keeps what fits, in order, and says what it left out', () => {
  // With 60 seconds allowed, 60,040 ms stays and 61,000 ms goes; 'broken' has no length at all.
  const chosen = [photo('a'), video('broken'), video('long', 61_000), video('minute', 60_040), photo('b')];
  const { media, ...leftOut } = keepToLength(chosen, 60);
  expect(media.map(({ uri }) => uri)).toEqual(['a', 'minute', 'b']);
  expect(leftOut).toEqual({ tooLong: 1, unreadable: [video('broken')] });
});
