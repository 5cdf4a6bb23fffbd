/*
 * Stacks what can be seen of the current exercise: the pictures of up to three slots, the film, a
 * late spinner, or a notice when there is neither film nor picture. The slots follow the player's
 * current place, and the state from usePlayback goes both to the mounted film layer and into the
 * choice of what lies on top. The current picture stays over a film that is still loading and is
 * hidden once the film has a picture of its own.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { FilmPoster } from '@/exercises/film/FilmPoster';
import { LateSpinner } from '@/exercises/film/LateSpinner';
import { prepareVideoView } from '@/native/videoView';
import { color } from '@/shell/theme';

import { MissingVideo } from './MissingVideo';
import { MountedWorkoutPlaylistLayer } from './MountedWorkoutPlaylistLayer';
import { mediaPrefetchLimits, useMediaPrefetchPolicy } from './prefetchPolicy';
import { usePlaylistSlot, type PlaylistSlot } from './slots';
import { usePlayback } from './usePlayback';
import { usePreparedEntries } from './usePreparedEntries';
import { useProcessing } from './useProcessing';

const SPINNER_DELAY_MS = 500;

/**
 * The medium size goes first, then the full one, then the moving preview. Only null or undefined
 * passes on to the next; with none of the three, a slot without a film gets the notice.
 */
const posterOf = ({ meta }: PlaylistSlot) => meta.thumbnailMediumUrl ?? meta.thumbnailUrl ?? meta.previewGifUrl;

/** What is seen of the current exercise: its film, its picture until that begins, or that it has neither. */
export function VideoLayer() {
  // Both sets of limits are fixed objects, so a new render alone doesn't make usePreparedEntries
  // start again.
  const limits = mediaPrefetchLimits(useMediaPrefetchPolicy());
  // Before the first exercise and after the last there is no slot, and the list below leaves it
  // out.
  const [previous, current, next] = [usePlaylistSlot(-1), usePlaylistSlot(0), usePlaylistSlot(1)];
  const playback = usePlayback(current);
  usePreparedEntries(limits);
  const processing = useProcessing(current);
  // While the film's beginning is being looked for.
  useEffect(prepareVideoView, []);

  // An empty address counts as none, and so does a missing slot.
  const hasVideo = Boolean(current?.meta.hlsUrl || current?.meta.videoUrl);
  return (
    <View style={styles.layer}>
      {hasVideo && <MountedWorkoutPlaylistLayer {...{ previous, current, next, playback, limits }} />}
      {[previous, current, next].map(
        (slot) =>
          slot && (
            // The pictures beside the current one lie ready behind it, so that a change never shows an empty screen.
            <View key={slot.slotKey} style={[styles.poster, slot.isActive && styles.over]}>
              <FilmPoster
                address={posterOf(slot)}
                smallAddress={slot.meta.thumbnailSmallUrl}
                isHidden={slot.isActive && hasVideo && playback.hasPicture}
              />
            </View>
          ),
      )}
      {hasVideo && playback.isWaiting && (
        <View key={current?.slotKey} style={[styles.filling, styles.over, styles.centre]}>
          <LateSpinner delayMs={SPINNER_DELAY_MS} />
        </View>
      )}
      {current && !hasVideo && !posterOf(current) && <MissingVideo processing={processing} />}
    </View>
  );
}

const filling = { position: 'absolute', inset: 0 } as const;

const styles = StyleSheet.create({
  filling,
  layer: { ...filling, zIndex: 0, backgroundColor: color.ground },
  poster: { ...filling, zIndex: -1, pointerEvents: 'none' },
  over: { zIndex: 1 },
  centre: { alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
