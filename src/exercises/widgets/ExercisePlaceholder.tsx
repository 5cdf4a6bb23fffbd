import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { color } from '@/shell/theme';
import { Icon } from '@/shell/widgets/Icon';
import type { Ink } from '@/shell/widgets/look/ink';

export interface ExercisePlaceholderProps {
  style?: StyleProp<ViewStyle>;
  iconSize?: number;
  iconColor?: Ink;
}

/** Stands where an exercise has nothing to show. */
export function ExercisePlaceholder({ style, iconSize = 32, iconColor = 'outline' }: ExercisePlaceholderProps) {
  return (
    <View style={[styles.box, style]}>
      <Icon name="dumbbell" size={iconSize} color={iconColor} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center', backgroundColor: color.card },
});
