/*
 * Draws one item of a post as layers: the still picture at the bottom, over it a muted film while
 * it is in sight, then a play badge or a note about the item's status. Whether the film runs
 * follows from three things together: it can play, its page is shown, and the viewer hasn't paused
 * it. A tap on a playable film pauses or resumes it in place, while a tap on anything else calls
 * `onOpen`.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { WorkoutVideoPlayer } from '@/exercises/widgets/WorkoutVideoPlayer';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { Touchable } from '@/shell/widgets/Touchable';

import type { PostMediaItem } from '../records';
import { canPlay, filmOf, pictureOf } from './media';
import { Still } from './Still';

export interface GalleryItemProps {
  item: PostMediaItem;
  /** Its post isn't on the server yet. */
  isWaiting?: boolean;
  /** Its film may play: the card is the active one, and this page shows. */
  isShown: boolean;
  /**
   * For a playable film this comes from the button in the corner, since a tap on the frame is
   * taken by pausing.
   */
  onOpen(): void;
}

/** A photo or a film in the frame of a post. */
export function GalleryItem({ item, isWaiting, isShown, onOpen }: GalleryItemProps) {
  // Belongs to this item alone, so a film that was paused stays paused when its page goes out of
  // sight and comes back while the item is mounted.
  const [isPaused, setIsPaused] = useState(false);
  const isFilm = item.type === 'video';
  const isPlayable = canPlay(item);
  // Pausing makes this false but leaves `InlineFilm` mounted, as that depends only on `isPlayable
  // && isShown`. Leaving the page unmounts the player altogether.
  const isPlaying = isPlayable && isShown && !isPaused;
  const label = !isFilm ? 'Open image' : isPlaying ? 'Pause video' : 'Play video';
  return (
    <View style={styles.filling}>
      <Touchable
        role="button"
        isQuiet
        aria-label={label}
        onPress={isPlayable ? () => setIsPaused(!isPaused) : onOpen}
        style={styles.filling}
      >
        <Still address={pictureOf(item)} fit="cover" />
        {isPlayable && isShown && <InlineFilm address={filmOf(item)!} isPlaying={isPlaying} />}
        {isFilm && !isPlaying && <PlayBadge size={56} />}
        {item.status !== 'ready' && (
          <AppText type="caption" style={styles.note}>
            {isWaiting ? 'Uploading' : item.status === 'failed' ? 'Video unavailable' : 'Processing video…'}
          </AppText>
        )}
      </Touchable>
      {isPlayable && (
        <View style={styles.expand}>
          <IconButton
            icon="arrow-expand"
            label="Open video fullscreen"
            round
            color="text"
            ground="smoke"
            onPress={onOpen}
          />
        </View>
      )}
    </View>
  );
}

/** Shows once it has a picture of its own. */
function InlineFilm({ address, isPlaying }: { address: string; isPlaying: boolean }) {
  // False again with each mount. Until the player has a picture to show it is fully transparent,
  // so the still below stays in sight instead of an empty frame.
  const [isReady, setIsReady] = useState(false);
  return (
    <WorkoutVideoPlayer
      source={{ uri: address }}
      resizeMode="cover"
      shouldPlay={isPlaying}
      isLooping
      isMuted
      pointerEvents="none"
      onReadyForDisplay={() => setIsReady(true)}
      style={[styles.filling, !isReady && styles.hidden]}
    />
  );
}

/**
 * Lets touches through to the button it lies in. The icon takes 55% of the circle: about 31 for a
 * size of 56, and about 46 for 84.
 */
export const PlayBadge = ({ size }: { size: number }) => (
  <View style={[styles.filling, styles.middle, styles.through]}>
    <View style={[styles.badge, { width: size, height: size }]}>
      <Icon name="play" size={size * 0.55} color="onAccent" />
    </View>
  </View>
);

const styles = StyleSheet.create({
  filling: { position: 'absolute', inset: 0 },
  middle: { alignItems: 'center', justifyContent: 'center' },
  through: { pointerEvents: 'none' },
  hidden: { opacity: 0 },
  badge: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill, backgroundColor: color.accent },
  note: {
    position: 'absolute',
    left: space.s,
    bottom: space.s,
    paddingHorizontal: space.s,
    paddingVertical: 3,
    borderRadius: radius.tag,
    backgroundColor: color.smoke,
    overflow: 'hidden',
  },
  expand: { position: 'absolute', top: space.s, right: space.s },
});
