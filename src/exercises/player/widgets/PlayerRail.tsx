import { StyleSheet, View } from 'react-native';

import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton, type IconButtonProps } from '@/shell/widgets/IconButton';

import type { Exercise } from '../../records';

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
      <View style={styles.counted}>
        <RailButton
          icon={exercise.likedByMe ? 'heart' : 'heart-outline'}
          label={exercise.likedByMe ? 'Unlike' : 'Like'}
          color={exercise.likedByMe ? 'like' : 'text'}
          onPress={props.onToggleLike}
        />
        <AppText type="caption" align="center" aria-label={`${exercise.likeCount} likes`} style={styles.count}>
          {exercise.likeCount}
        </AppText>
      </View>
    </View>
  );
}

const RailButton = (button: Pick<IconButtonProps, 'icon' | 'label' | 'color' | 'onPress'>) => (
  <IconButton color="text" round size={size.touch} ground="smoke" {...button} />
);

const styles = StyleSheet.create({
  rail: { alignSelf: 'flex-end', gap: space.m, paddingRight: space.m },
  counted: { gap: space.xs },
  count: {
    fontWeight: '700',
    textShadowColor: color.ground,
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 4,
  },
});
