import { Pressable } from 'react-native';

import type { BubbleTapProps } from './BubbleTap.types';

/** It is one thing to a screen reader only with a name of its own: a bubble may hold buttons. */
export const BubbleTap = ({ onTap, label, ...view }: BubbleTapProps) => (
  <Pressable accessible={label !== undefined} aria-label={label} onPress={onTap} {...view} />
);
