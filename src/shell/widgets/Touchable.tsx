import { Pressable } from 'react-native';

import type { TouchableProps } from './Touchable.types';

export function Touchable({ reach, ...pressable }: TouchableProps) {
  return <Pressable hitSlop={reach} {...pressable} />;
}
