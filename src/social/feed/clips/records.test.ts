/*
 * Checks how raw feed items become clips: which are dropped, how gaps are filled, and that keys
 * stay distinct. The samples mix snake_case and camelCase names, since both must be read.
 */
import { normalizeFeedItems } from './records';

const photo = { id: 7, type: 'image', status: 'ready', image_url: '/photo.jpg' };
const video = { id: 8, type: 'video', status: 'ready', hls_url: '/film.m3u8', thumbnail_url: '/film.jpg' };
const clipOf = (item: object) => normalizeFeedItems([item])[0];

it('leaves out what has nothing to show', () => {
  // The second item has a `videoUrl`, but a run is judged by its `media` alone.
  expect(normalizeFeedItems([{ id: 1 }, { id: 2, feedKind: 'run_post', media: [], videoUrl: '/film.mp4' }])).toEqual(
    [],
  );
});

// `toMatchObject` compares only the fields listed, so each row names just what its case is about.
// In the second row the photo comes first, yet the thumbnail is the video's.
it.each<[string, object, object]>([
  [
    'an exercise',
    { id: 1, name: 'Squat', video_url: '/1.mp4' },
    { feedKind: 'exercise_video', createdByProfile: null },
  ],
  [
    'a run whose first video is not its first medium',
    { id: 1, feed_kind: 'run_post', media: [photo, video] },
    { name: 'Shared run', hlsUrl: 'http://localhost/film.m3u8', thumbnailUrl: 'http://localhost/film.jpg' },
  ],
  [
    'a run with a photo',
    { id: 1, feedKind: 'run_post', caption: 'Windy', media: [photo] },
    { name: 'Windy', videoUrl: null, thumbnailUrl: 'http://localhost/photo.jpg' },
  ],
  [
    'the viewer’s own run, from a server that only names who ran',
    { id: 1, feedKind: 'run_post', media: [photo], username: 'ana', is_mine: true },
    { createdByProfile: { username: 'ana', isMe: true, followState: 'self' } },
  ],
  [
    'an author whose state is only a flag',
    { id: 1, videoUrl: '/1.mp4', createdByProfile: { username: 'ben', is_following: true } },
    { createdByProfile: { username: 'ben', isMe: false, followState: 'following' } },
  ],
])('reads %s', (_, item, clip) => expect(clipOf(item)).toMatchObject(clip));

it('tells an exercise from a run of the same number', () => {
  // Both have id 1; only the kind in front of it keeps their keys apart.
  const [exercise, run] = normalizeFeedItems([
    { id: 1, videoUrl: '/1.mp4' },
    { id: 1, feedKind: 'run_post', media: [photo] },
  ]);
  expect(exercise!.key).not.toBe(run!.key);
});
