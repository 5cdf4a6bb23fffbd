/*
 * Builds the buttons that lie over a film in layers: a plain round one, the same with a count
 * below it, and a like button on top of that. Nothing here keeps state: whether it is liked and
 * how often come from the caller, who has to change both after `onPress`.
 */
import { StyleSheet, View } from 'react-native';

import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton, type IconButtonProps } from '@/shell/widgets/IconButton';
import type { Ink } from '@/shell/widgets/look/ink';

/** A round button over a film. */
export const RailButton = (button: Pick<IconButtonProps, 'icon' | 'label' | 'color' | 'onPress'>) => (
  <IconButton color="text" round size={size.touch} ground="smoke" {...button} />
);

interface CountedButtonProps extends Pick<IconButtonProps, 'icon' | 'label' | 'color' | 'onPress'> {
  count: number | string;
  /** What is counted. */
  unit: string;
}

/**
 * The number alone is drawn, while the label joins it with its unit, as in "12 likes".
 */
export const CountedButton = ({ count, unit, ...button }: CountedButtonProps) => (
  <View style={styles.counted}>
    <RailButton {...button} />
    <AppText type="caption" align="center" aria-label={`${count} ${unit}`} style={styles.count}>
      {count}
    </AppText>
  </View>
);

export interface LikeButtonProps {
  isLiked: boolean;
  count: number | string;
  likedColor?: Ink;
  onPress(): void;
}

/**
 * The label names what a tap will do, so a liked one says "Unlike". `likedColor` has no effect
 * until then.
 */
export const LikeButton = ({ isLiked, count, likedColor = 'like', onPress }: LikeButtonProps) => (
  <CountedButton
    icon={isLiked ? 'heart' : 'heart-outline'}
    label={isLiked ? 'Unlike' : 'Like'}
    color={isLiked ? likedColor : 'text'}
    count={count}
    unit="likes"
    onPress={onPress}
  />
);

const styles = StyleSheet.create({
  counted: { gap: space.xs },
  count: {
    fontWeight: '700',
    textShadowColor: color.ground,
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 4,
  },
});
