/*
 * Lays a pager with a post's photos and film over the whole screen. The pager reports the page it
 * lands on, and the `page` state decides from that which item mounts a player and which dot stands
 * out. The other pages show a still picture, so at most one player is mounted at a time. Whether
 * the film is paused is one flag for the whole layer, which a tap on the film flips.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { WorkoutVideoPlayer } from '@/exercises/widgets/WorkoutVideoPlayer';
import { Pager } from '@/shell/gestures/Pager';
import { color, maxAppWidth, space } from '@/shell/theme';
import { Eased } from '@/shell/widgets/look/Eased';
import { IconButton } from '@/shell/widgets/IconButton';
import { TopLayer } from '@/shell/widgets/layers/TopLayer';
import { Touchable } from '@/shell/widgets/Touchable';
import { useInsets } from '@/shell/widgets/look/useInsets';

import type { PostMediaItem } from '../records';
import { Dots } from './Dots';
import { PlayBadge } from './GalleryItem';
import { filmOf, pictureOf } from './media';
import { Still } from './Still';

export interface FullscreenMediaProps {
  items: readonly PostMediaItem[];
  /**
   * Counts in the order of `items` as they are passed, so the caller must hand over the same
   * sorted list that it took the index from.
   */
  startIndex: number;
  onClose(): void;
}

/** A post's photos and film over the whole screen, with sound. Mount it only while it is open. */
export function FullscreenMedia({ items, startIndex, onClose }: FullscreenMediaProps) {
  const insets = useInsets();
  // Begins at the same index as the pager, so a film that was opened directly mounts with the
  // first render, without a page event.
  const [page, setPage] = useState(startIndex);
  const [isPaused, setIsPaused] = useState(false);
  // A new page never inherits the pause of the one before: pause the film on page 1, swipe to page
  // 2 and back, and it plays again.
  const show = (next: number) => {
    setPage(next);
    setIsPaused(false);
  };
  // The dots and the close button come after the pager, so that they lie over it, and both keep
  // clear of the insets. A single item needs no dots.
  return (
    <TopLayer label="Photos and video" onRequestClose={onClose}>
      <Eased at={1} enters="quad" opacity={[0, 1]} style={styles.screen}>
        <Pager
          style={styles.pager}
          initialPage={startIndex}
          onPageSelected={({ nativeEvent }) => show(nativeEvent.position)}
        >
          {items.map((item, index) => (
            <View key={item.id} style={styles.filling}>
              {index === page && filmOf(item) ? (
                <Film address={filmOf(item)!} isPaused={isPaused} onPress={() => setIsPaused(!isPaused)} />
              ) : (
                <Still address={pictureOf(item)} fit="contain" />
              )}
            </View>
          ))}
        </Pager>
        {items.length > 1 && <Dots count={items.length} page={page} bottom={insets.bottom + space.xl} />}
        <View style={[styles.close, { top: insets.top + space.s }]}>
          <IconButton
            icon="close"
            label="Close fullscreen media"
            round
            size={44}
            color="text"
            ground="smoke"
            onPress={onClose}
          />
        </View>
      </Eased>
    </TopLayer>
  );
}

/**
 * The whole surface is the button. The player itself takes no touches, so a tap on the film lands
 * on the `Touchable` around it.
 */
const Film = ({ address, isPaused, onPress }: { address: string; isPaused: boolean; onPress(): void }) => (
  <Touchable
    role="button"
    isQuiet
    aria-label={isPaused ? 'Play video' : 'Pause video'}
    onPress={onPress}
    style={styles.filling}
  >
    <WorkoutVideoPlayer
      source={{ uri: address }}
      resizeMode="contain"
      shouldPlay={!isPaused}
      isLooping
      pointerEvents="none"
      style={styles.filling}
    />
    {isPaused && <PlayBadge size={84} />}
  </Touchable>
);

const styles = StyleSheet.create({
  screen: { flex: 1, width: '100%', maxWidth: maxAppWidth, alignSelf: 'center', backgroundColor: color.onAccent },
  pager: { flex: 1 },
  filling: { position: 'absolute', inset: 0 },
  close: { position: 'absolute', right: space.l },
});
