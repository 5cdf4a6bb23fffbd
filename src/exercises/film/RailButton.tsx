import { StyleSheet, View } from 'react-native';

import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton, type IconButtonProps } from '@/shell/widgets/IconButton';

/** A round button over a film. */
export const RailButton = (button: Pick<IconButtonProps, 'icon' | 'label' | 'color' | 'onPress'>) => (
  <IconButton color="text" round size={size.touch} ground="smoke" {...button} />
);

export interface LikeButtonProps {
  isLiked: boolean;
  count: number;
  onPress(): void;
}

export const LikeButton = ({ isLiked, count, onPress }: LikeButtonProps) => (
  <View style={styles.counted}>
    <RailButton
      icon={isLiked ? 'heart' : 'heart-outline'}
      label={isLiked ? 'Unlike' : 'Like'}
      color={isLiked ? 'like' : 'text'}
      onPress={onPress}
    />
    <AppText type="caption" align="center" aria-label={`${count} likes`} style={styles.count}>
      {count}
    </AppText>
  </View>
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
