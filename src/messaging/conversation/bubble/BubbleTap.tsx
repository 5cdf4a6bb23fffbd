import { Pressable } from 'react-native';

import type { BubbleTapProps } from './BubbleTap.types';

/** It isn't one thing to a screen reader: a bubble may hold buttons. */
export const BubbleTap = ({ onTap, ...view }: BubbleTapProps) => (
  <Pressable accessible={false} onPress={onTap} {...view} />
);
