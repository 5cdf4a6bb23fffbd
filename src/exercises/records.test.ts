/*
 * Pins down how server records become the app's exercises, and how the media helpers find
 * addresses in records of either spelling. The cases cover which spelling wins, what stands in for
 * a missing field, and how relative addresses are completed.
 */
import { BASE_URL } from '@/core/api/address';

import {
  exerciseHlsReady,
  exerciseThumbnailMediumUrl,
  exerciseThumbnailSmallUrl,
  exerciseThumbnailUrl,
  exerciseVideoUrl,
} from './media';
import { normalizeExercise } from './records';

it('reads a record in snake_case, and keeps what else the server sent', () => {
  const exercise = normalizeExercise({
    id: 7,
    name: 'Squat',
    muscleGroup: 'Legs',
    thumbnail_url: '/media/7.jpg',
    hls_url: '/api/exercises/7/hls/master.m3u8',
    hls_version: 3,
    liked_by_me: true,
    like_count: '2',
    created_by_profile: { username: 'ana' },
    is_owner: true,
    processing_status: 'PROCESSING',
  });
  // Numbers and texts change type here: id 7 becomes '7', like_count '2' becomes 2. The one
  // picture also serves as the small one, and the stream counts as ready because it has an
  // address.
  expect(exercise).toMatchObject({
    id: '7',
    name: 'Squat',
    muscleGroup: 'Legs',
    thumbnailUrl: `${BASE_URL}/media/7.jpg`,
    thumbnailSmallUrl: `${BASE_URL}/media/7.jpg`,
    videoUrl: null,
    hlsReady: true,
    hlsVersion: '3',
    likedByMe: true,
    likeCount: 2,
    commentCount: 0,
    ownerUsername: 'ana',
    isOwner: true,
    processingStatus: 'processing',
    processingError: '',
    processingStartedAt: null,
  });
  // A normalized record must pass through unchanged, so that normalizing it twice does no harm.
  expect(normalizeExercise(exercise)).toEqual(exercise);
});

it('takes camelCase first', () => {
  // Null counts as missing and lets the snake_case field in, but false and 0 are real values and
  // win. The address without a scheme may gain either http or https.
  expect(
    normalizeExercise({
      id: 'a',
      videoUrl: null,
      video_url: '//cdn.test/a.mp4',
      likedByMe: false,
      liked_by_me: true,
      likeCount: 0,
      like_count: 5,
      ownerUsername: null,
      owner_username: 'ben',
    }),
  ).toMatchObject({
    videoUrl: expect.stringMatching(/^https?:\/\/cdn\.test\/a\.mp4$/),
    likedByMe: false,
    likeCount: 0,
    ownerUsername: 'ben',
  });
});

it.each([
  [{ thumbnail_url: 'a.jpg' }, ['a.jpg', 'a.jpg', 'a.jpg']],
  [{ thumbnailUrl: 'a.jpg', thumbnail_small_url: 's.jpg', thumbnailMediumUrl: 'm.jpg' }, ['a.jpg', 's.jpg', 'm.jpg']],
])('finds a picture in each size: %j', (exercise, names) => {
  // The order of the helpers must match that of the names: full, small, medium.
  const found = [exerciseThumbnailUrl, exerciseThumbnailSmallUrl, exerciseThumbnailMediumUrl].map((of) => of(exercise));
  expect(found).toEqual(names.map((name) => `${BASE_URL}/${name}`));
});

// An explicit false outweighs an address that is there; null leaves the decision to the address.
it.each([
  [{ hls_ready: false, hlsUrl: '/a.m3u8' }, false],
  [{ hlsReady: null, hls_url: '/a.m3u8' }, true],
  [{}, false],
  [null, false],
])('%j can be streamed: %s', (exercise, isReady) => expect(exerciseHlsReady(exercise)).toBe(isReady));

it('finds nothing where there is no record', () => expect(exerciseVideoUrl(undefined)).toBeNull());
