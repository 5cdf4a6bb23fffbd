import { StyleSheet, View } from 'react-native';

import { size, space, type } from '@/shell/theme';

import type { Exercise } from '../../records';
import { LikeButton, RailButton } from '../../film/RailButton';

export interface PlayerRailProps {
  exercise: Exercise;
  isPanelShown: boolean;
  isMuted: boolean;
  onTogglePanel(): void;
  onToggleMuted(): void;
  onShare(): void;
  onToggleLike(): void;
}

/** The round buttons down the film's right edge. */
export function PlayerRail(props: PlayerRailProps) {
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
      <LikeButton isLiked={exercise.likedByMe} count={exercise.likeCount} onPress={props.onToggleLike} />
    </View>
  );
}

/** Four buttons with space between them, and the number below the last one. */
const HEIGHT = 4 * size.touch + 3 * space.m + space.xs + type.caption.lineHeight;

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
