import { View, type DimensionValue, type StyleProp, type ViewStyle } from 'react-native';

import { color, radius as radii } from '../../theme';

export interface SkeletonBlockProps {
  width: DimensionValue;
  height: DimensionValue;
  radius?: number;
  style?: StyleProp<ViewStyle>;
}

/** Stands for a text or a picture that is on its way. Put it into a SkeletonPulse. */
export function SkeletonBlock({ width, height, radius = radii.tag, style }: SkeletonBlockProps) {
  return <View style={[{ width, height, borderRadius: radius, backgroundColor: color.line }, style]} />;
}
