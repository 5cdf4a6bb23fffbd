/*
 * Drives usePlayback as the native view would: it reports pictures, statuses and failures for a
 * slot, changes the slot, and looks at what the hook then gives. The cases cover the way down
 * through the sources, the fit of the picture, and when a spinner is due.
 */
import { act, renderHook } from '@testing-library/react';

import type { VideoPlaybackStatus } from '@/native/videoView/types';

import type { PlaylistSlot } from './slots';
import { usePlayback } from './usePlayback';

const stream = 'https://kavel.app/1/master.m3u8';
const film = 'https://kavel.app/1.mp4';
const copy = '/device/1/master.m3u8';

/**
 * The media are replaced as a whole: a slot given only a stream has no film to fall back on.
 */
const slotOf = (id: number, media: object = { hlsUrl: stream, videoUrl: film }): PlaylistSlot => ({
  index: id,
  slotKey: `${id}`,
  isActive: true,
  meta: { id, likeCount: 0, ownerUsername: null, ...media },
});

/**
 * The hook's result is read anew at each call, because every render replaces the functions and
 * they hold the slot and failures of their own render.
 */
function play(first = slotOf(1)) {
  const { result, rerender } = renderHook(usePlayback, { initialProps: first });
  return {
    shown: () => result.current,
    change: (slot: PlaylistSlot) => rerender(slot),
    ready: (width: number, height: number) => act(() => result.current.showPicture({ naturalSize: { width, height } })),
    tell: (status: Partial<VideoPlaybackStatus>) =>
      act(() =>
        result.current.follow({ isLoaded: true, isBuffering: false, shouldPlay: true, isPlaying: false, ...status }),
      ),
    // Anything but the progressive film counts as HLS, so the copy and the stream differ only by
    // whether the address equals the raw one.
    fail: (sourceUri: string, { hlsUrl, videoUrl }: { hlsUrl?: string; videoUrl?: string } = first.meta) =>
      act(() =>
        result.current.fail({ usingHls: sourceUri !== film, sourceUri, rawHlsUrl: hlsUrl, videoUrl }, 'broken'),
      ),
  };
}

beforeEach(() => jest.spyOn(console, 'warn').mockReturnValue());

it('goes from the copy on the device to the stream and then to the film, and begins anew with another exercise', () => {
  const player = play();
  player.ready(540, 960);
  // The copy's address isn't the stream's, so only the copy is given up and the stream is still to
  // be tried.
  player.fail(copy);
  expect(player.shown()).toMatchObject({
    hasPicture: false,
    isWaiting: true,
    failures: { localHlsFailed: true, hlsFailed: false },
  });
  player.fail(stream);
  expect(player.shown().failures.hlsFailed).toBe(true);
  player.fail(film);
  expect(player.shown()).toMatchObject({ hasPicture: false, isWaiting: false, hasFailed: true });

  // The same exercise once more in the workout.
  player.change({ ...slotOf(1), slotKey: 'again' });
  // The slot's key is new but its id and stream are not, so the failures stay. Going to exercise 2
  // and back clears them.
  expect(player.shown().failures.hlsFailed).toBe(true);
  player.change(slotOf(2));
  player.change(slotOf(1));
  expect(player.shown()).toMatchObject({ hasFailed: false, failures: { localHlsFailed: false, hlsFailed: false } });
});

it('stops at a stream without a film', () => {
  const player = play(slotOf(1, { hlsUrl: stream }));
  player.fail(stream);
  // With no film left, the hook ends before it records the stream as failed.
  expect(player.shown()).toMatchObject({ isWaiting: false, hasFailed: true, failures: { hlsFailed: false } });
});

it.each([
  [1080, 1920, 'cover'],
  [600, 800, 'cover'],
  [1000, 1000, 'contain'],
  [1920, 1080, 'contain'],
  [0, 0, 'cover'],
])('shows a film of %d × %d as %s, also when it comes back', (width, height, fit) => {
  // The fit is kept by slot key, so it is known on return before a new picture has come.
  const player = play();
  player.ready(width, height);
  expect(player.shown()).toMatchObject({ fit, hasPicture: true, isWaiting: false });
  player.change(slotOf(2));
  expect(player.shown()).toMatchObject({ fit: 'cover', hasPicture: false, isWaiting: true });
  player.change(slotOf(1));
  expect(player.shown().fit).toBe(fit);
});

it.each<[Partial<VideoPlaybackStatus>, boolean]>([
  [{ isLoaded: false, isPlaying: true }, true],
  [{ positionMillis: 0 }, true],
  [{ shouldPlay: false, isBuffering: true }, true],
  [{ shouldPlay: false }, false],
  [{ isPlaying: true }, false],
  [{ positionMillis: 40, isBuffering: true }, false],
])('after %j a spinner is due: %s', (status, isWaiting) => {
  // The hook begins as waiting. A status that isn't loaded is ignored, even one that says it
  // plays, while a position of 40 counts as begun despite the buffering.
  const player = play();
  player.tell(status);
  expect(player.shown().isWaiting).toBe(isWaiting);
});
