import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';

import type { Exercise } from '../../records';
import { LikeButton, RailButton } from './RailButton';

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

const styles = StyleSheet.create({ rail: { alignSelf: 'flex-end', gap: space.m, paddingRight: space.m } });
