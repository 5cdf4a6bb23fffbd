/*
 * Runs the hook on a workout of three exercises with the constrained limits, and looks in the
 * segment cache for what it stored. The playlists come from a replaced fetch and the segments from
 * the fake downloads.
 */
import { renderHook, waitFor } from '@testing-library/react';

import { hlsSegmentCacheKeyForExercise } from '@/exercises/hls/cacheKey';
import { getCachedHlsUri } from '@/exercises/hls/segmentCache';
import { downloads } from '@/native/files/fake';
import { startOver } from '@/testing/startOver';

import { entriesOfDetail } from '../records';
import { createPlayer, PlayerContext } from '../state';
import { mediaPrefetchLimits } from './prefetchPolicy';
import { usePreparedEntries } from './usePreparedEntries';

const exerciseOf = (id: number) => ({ id, hlsUrl: `http://h.test/api/exercises/${id}/hls/master.m3u8` });
/**
 * Gives a file address if the beginning is stored, and otherwise the stream's own. The cache key
 * must be made as the hook makes it, or the copy isn't found.
 */
const beginningOf = (id: number) =>
  getCachedHlsUri(exerciseOf(id).hlsUrl, { cacheKey: hlsSegmentCacheKeyForExercise(exerciseOf(id)) });

it('stores the beginning of the exercise that plays, and of the next one', async () => {
  startOver();
  // The master playlist names one variant, and that one names a single segment of three seconds.
  const playlistAt = (address: string) =>
    `#EXTM3U\n${address.includes('master') ? '#EXT-X-STREAM-INF:BANDWIDTH=1\na.m3u8' : '#EXTINF:3,\n0.m4s'}`;
  globalThis.fetch = jest.fn().mockImplementation(async (address: string) => ({
    ok: true,
    text: async () => playlistAt(address),
  }));
  // The third can be downloaded too, so its absence at the end comes from the limit of one
  // exercise ahead.
  for (const id of [1, 2, 3]) downloads.set(`http://h.test/api/exercises/${id}/hls/0.m4s`, { body: 'film' });
  const player = createPlayer('12');
  const exercises = [1, 2, 3].map((id) => ({ id: 10 + id, exercise: exerciseOf(id) }));
  player.getState().install(entriesOfDetail({ id: 12, exercises }));
  renderHook(() => usePreparedEntries(mediaPrefetchLimits('constrained')), {
    wrapper: ({ children }) => <PlayerContext value={player}>{children}</PlayerContext>,
  });
  // The hook waits before it starts and lists the next exercise ahead of the current one, so the
  // current one is what to wait for.
  await waitFor(async () => expect(await beginningOf(1)).toMatch(/^file:/));
  expect(await beginningOf(2)).toMatch(/^file:/);
  expect(await beginningOf(3)).toBe(exerciseOf(3).hlsUrl);
});
