/*
 * Turns the current playlist slot and its two neighbours into sources and hands them to one video
 * player. Failures, retries and the fit of the picture come from `playback`, which in turn gets
 * the player's load, status and error events. `limits` decides whether the neighbours are passed
 * on at all.
 */
import { useIsFocused } from 'expo-router';
import { StyleSheet } from 'react-native';

import { color } from '@/shell/theme';

import { usePlayer } from '../state';
import type { MediaPrefetchLimits } from './prefetchPolicy';
import type { PlaylistSlot } from './slots';
import type { usePlayback } from './usePlayback';
import { noFailures, useResolvedWorkoutPlaylistSource } from './useResolvedWorkoutPlaylistSource';
import { WorkoutPlaylistVideoPlayer } from './WorkoutPlaylistVideoPlayer';

export interface MountedWorkoutPlaylistLayerProps {
  previous: PlaylistSlot | undefined;
  current: PlaylistSlot | undefined;
  next: PlaylistSlot | undefined;
  playback: ReturnType<typeof usePlayback>;
  limits: MediaPrefetchLimits;
}

/** The film of the current exercise. Those beside it are looked up on the device, so that they start without delay. */
export function MountedWorkoutPlaylistLayer({
  previous,
  current,
  next,
  playback,
  limits,
}: MountedWorkoutPlaylistLayerProps) {
  const isMuted = usePlayer((player) => player.isMuted);
  const isFocused = useIsFocused();
  // The neighbours share this record and don't see the failures of the current film. Their hooks
  // run even when preloading is off, because hooks can't be called conditionally.
  const beside = { failures: noFailures, preload: limits.allowAdjacentVideoPreload, limits };
  const before = useResolvedWorkoutPlaylistSource(previous, beside);
  const after = useResolvedWorkoutPlaylistSource(next, beside);
  const film = useResolvedWorkoutPlaylistSource(current, { failures: playback.failures, preload: false, limits });
  // When preloading isn't allowed this is false, and spreading false adds no props.
  const neighbours = limits.allowAdjacentVideoPreload && {
    previousSource: before.source,
    previousKey: before.slotKey,
    nextSource: after.source,
    nextKey: after.slotKey,
  };
  // A later attempt changes the key although the slot is the same: with attempt 2, the slot key
  // 'a' becomes 'a 2'. An error is reported together with `film`, so that playback can tell which
  // source failed. Playing also depends on focus, so a screen opened on top stops it.
  return (
    <WorkoutPlaylistVideoPlayer
      {...neighbours}
      currentSource={film.source}
      currentKey={playback.attempt > 0 ? `${film.slotKey} ${playback.attempt}` : film.slotKey}
      resizeMode={playback.fit}
      shouldPlay={isFocused}
      isLooping
      isMuted={isMuted}
      pointerEvents="none"
      style={styles.filling}
      onLoad={playback.showPicture}
      onReadyForDisplay={playback.showPicture}
      onPlaybackStatusUpdate={playback.follow}
      onError={(error) => playback.fail(film, error)}
    />
  );
}

const styles = StyleSheet.create({
  // What lies ready behind it must not show beside a film that doesn't fill the screen.
  filling: { position: 'absolute', inset: 0, backgroundColor: color.ground },
});
