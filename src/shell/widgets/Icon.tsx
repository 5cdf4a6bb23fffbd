import glyphMap from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/MaterialCommunityIcons.json';
import { StyleSheet, Text } from 'react-native';

import { iconFamily } from '../fonts/iconFamily';
import { useIconFace } from '../fonts/typeface';
import { size as sizes } from '../theme';
import { inkStyle, type Ink } from './look/ink';

export type IconName = keyof typeof glyphMap;

/** For a name that comes from the server: the app may not know it. */
export const iconNamed = (name: string, otherwise: IconName): IconName =>
  Object.hasOwn(glyphMap, name) ? (name as IconName) : otherwise;

export interface IconProps {
  name: IconName;
  size?: number;
  color?: Ink;
}

/** Only a picture: what it stands for is said by the text beside it, or by the name of its button. */
export function Icon({ name, size = sizes.iconLarge, color = 'text' }: IconProps) {
  const canDraw = useIconFace();
  return (
    <Text
      aria-hidden
      selectable={false}
      allowFontScaling={false}
      style={[styles.icon, inkStyle(color), { width: size, height: size, fontSize: size, lineHeight: size }]}
    >
      {canDraw && String.fromCodePoint(glyphMap[name])}
    </Text>
  );
}

const styles = StyleSheet.create({
  icon: { flexShrink: 0, fontFamily: iconFamily, fontWeight: 'normal', textAlign: 'center' },
});
