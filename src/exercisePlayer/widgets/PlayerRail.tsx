/*
 * Draws a column of buttons for the controls, the sound, sharing, comments and likes. It keeps no
 * state: each press goes to the caller, and icons, labels and counts change when new props come
 * back.
 */
import { StyleSheet, View } from 'react-native';

import { formatCount } from '@/core/format';
import { size, space, type } from '@/shell/theme';

import { CountedButton, LikeButton, RailButton } from '@/exercises/film/RailButton';
import type { Exercise } from '@/exercises/records';

export interface PlayerRailProps {
  exercise: Exercise;
  isPanelShown: boolean;
  isMuted: boolean;
  onTogglePanel(): void;
  onToggleMuted(): void;
  onShare(): void;
  onComment(): void;
  onToggleLike(): void;
}

/** The round buttons down the film's right edge. */
export function PlayerRail(props: PlayerRailProps) {
  // The labels say what a press will do, while the sound icon shows how things are: when muted,
  // "volume-off" stands with "Sound on".
  const { exercise, isPanelShown, isMuted } = props;
  return (
    <View style={styles.rail}>
      <RailButton
        icon={isPanelShown ? 'fullscreen' : 'fullscreen-exit'}
        label={isPanelShown ? 'Hide controls' : 'Show controls'}
        onPress={props.onTogglePanel}
      />
      <RailButton
        icon={isMuted ? 'volume-off' : 'volume-high'}
        label={isMuted ? 'Sound on' : 'Sound off'}
        onPress={props.onToggleMuted}
      />
      <RailButton icon="share-variant" label="Share" onPress={props.onShare} />
      <CountedButton
        icon="comment-outline"
        label="Comments"
        count={formatCount(exercise.commentCount)}
        unit="comments"
        onPress={props.onComment}
      />
      <LikeButton isLiked={exercise.likedByMe} count={formatCount(exercise.likeCount)} onPress={props.onToggleLike} />
    </View>
  );
}

/** Five buttons with space between them, and numbers below the last two. */
const HEIGHT = 5 * size.touch + 4 * space.m + 2 * (space.xs + type.caption.lineHeight);

/**
 * flex takes the height there is, and maxHeight stops it at HEIGHT, where the gaps come to about
 * space.m. space-between shares out what the buttons leave over, so a lower screen costs gaps
 * first.
 */
const styles = StyleSheet.create({
  // On a phone that is turned sideways the buttons move closer together.
  rail: {
    flex: 1,
    maxHeight: HEIGHT,
    alignSelf: 'flex-end',
    justifyContent: 'space-between',
    paddingRight: space.m,
  },
});
