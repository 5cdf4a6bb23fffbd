import type { StyleProp, ViewStyle } from 'react-native';

export interface TypingDotProps {
  delayMs: number;
  style: StyleProp<ViewStyle>;
}

/** How a dot of somebody who types goes up and down, again and again. */
export const dotMotion = { riseMs: 260, fallMs: 260, restMs: 260, height: 3, restingOpacity: 0.45 } as const;
