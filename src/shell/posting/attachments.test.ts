/*
 * Checks which picked items `withPicked` takes, skips or has no room for, and that ids differ.
 */
import { toAttachment, withPicked } from './attachments';

const pick = (...uris: string[]) =>
  uris.map((uri, index) =>
    toAttachment({ type: uri.startsWith('video') ? 'video' : 'image', uri, width: 4, height: 3 }, index),
  );

// In the last row a, b, c and d fill the four places. No video came before video1, so it isn't
// skipped: it goes to `tooMany` with e.
it.each([
  [[], ['video1', 'video2', 'a', 'video3'], ['video1', 'a'], true],
  [['video1'], ['a', 'video2'], ['video1', 'a'], true],
  [['a', 'b', 'c'], ['d', 'video1', 'e'], ['a', 'b', 'c', 'd'], false, ['video1', 'e']],
])('to %j it adds what fits of %j', (attached, picked, expected, hasSkippedVideos, tooMany = []) => {
  const result = withPicked(pick(...attached), pick(...picked));
  expect(result.attachments.map(({ uri }) => uri)).toEqual(expected);
  expect(result.hasSkippedVideos).toBe(hasSkippedVideos);
  expect(result.tooMany.map(({ uri }) => uri)).toEqual(tooMany);
});

it('gives each item a name of its own', () => {
  const [first, second] = pick('a', 'a');
  expect(first!.id).toMatch(/^\d{13}-0-[0-9a-z]{6}$/);
  expect(second!.id).not.toBe(first!.id);
});
