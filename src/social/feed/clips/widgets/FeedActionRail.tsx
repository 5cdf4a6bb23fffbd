/*
 * Draws the buttons for liking, comments, sharing, speed and sound. All it shows comes in as props
 * and each press goes out through a callback, so a button changes only when its owner passes in
 * new values. In a low window the column turns into rows.
 */
import { StyleSheet, View } from 'react-native';

import { formatCount } from '@/core/format';
import { CountedButton, LikeButton, RailButton } from '@/exercises/film/RailButton';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { useIsLow } from './ClipLayout';

export interface FeedActionRailProps {
  liked: boolean;
  likeCount: number;
  commentCount: number;
  /**
   * At 1 the label has the plain text color; any other speed stands out in the accent.
   */
  speed: number;
  /**
   * The icon shows how the sound is now, the label what a press will do: muted gives `volume-off`
   * with "Sound on". In `ClipOptions` the icon goes with the press instead.
   */
  muted: boolean;
  onLike(): void;
  onComment(): void;
  onShare(): void;
  onSpeed(): void;
  onMute(): void;
}

/** The round buttons beside a clip. */
export function FeedActionRail({ liked, likeCount, commentCount, speed, muted, ...on }: FeedActionRailProps) {
  // True when the window is less than 480 high. The divider is left out then, as it would take a
  // place of its own among the wrapped buttons.
  const isLow = useIsLow();
  return (
    <View style={[styles.rail, isLow && styles.low]}>
      <LikeButton isLiked={liked} likedColor="accent" count={formatCount(likeCount)} onPress={on.onLike} />
      <CountedButton
        icon="comment-outline"
        label="Comments"
        count={formatCount(commentCount)}
        unit="comments"
        onPress={on.onComment}
      />
      <RailButton icon="share-variant" label="Share" onPress={on.onShare} />
      {!isLow && <View style={styles.divider} />}
      <Touchable role="button" aria-label={`Playback speed: ${speed}×`} onPress={on.onSpeed} style={styles.speed}>
        <AppText type="actionMedium" color={speed === 1 ? 'text' : 'accent'}>{`${speed}×`}</AppText>
      </Touchable>
      <RailButton
        icon={muted ? 'volume-off' : 'volume-high'}
        label={muted ? 'Sound on' : 'Sound off'}
        color={muted ? 'text' : 'accent'}
        onPress={on.onMute}
      />
    </View>
  );
}

/**
 * `low` is applied after `rail`, so it overrides the alignment and keeps the gap. Its width is
 * that of three buttons and the two gaps between them: were a button 48 wide and a gap 12, that
 * makes 168, and a fourth, which needs 228, wraps.
 */
const styles = StyleSheet.create({
  rail: { alignItems: 'center', gap: space.m },
  /** Three in a row, the others below them. */
  low: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-start',
    justifyContent: 'flex-end',
    width: 3 * size.touch + 2 * space.m,
  },
  divider: { width: size.iconLarge, height: 1, backgroundColor: color.muted },
  speed: {
    width: size.touch,
    height: size.touch,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.smoke,
  },
});
