import { StyleSheet, View, type ViewStyle } from 'react-native';

import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';

import { panelBox } from './panelPlace';
import type { SlidingPanelProps } from './SlidingPanel.types';
import { WORKOUT_PLAYER_CONTROLS_TOKENS as tokens } from './tokens';

/** The box around the panel. The browser moves it to its new place, also while scripts are busy. */
export function SlidingPanel({ place, visible, style, onLayout, children }: SlidingPanelProps) {
  const { translateY, height, ...box } = place;
  return (
    <View
      onLayout={onLayout}
      style={[
        panelBox,
        style,
        box,
        // It grows upwards where somebody reads larger text.
        { minHeight: height },
        { transform: [{ translateY }] },
        visible ? styles.shown : styles.hidden,
        !prefersReducedMotion() && styles.moves,
      ]}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  shown: { pointerEvents: 'box-none' },
  // So that no key leads to its buttons either.
  hidden: { pointerEvents: 'none', visibility: 'hidden' } as ViewStyle,
  moves: {
    transitionProperty: 'min-height, bottom, opacity, transform, visibility',
    transitionDuration: `${tokens.animation.durationMs}ms`,
    transitionTimingFunction: 'cubic-bezier(0.33, 1, 0.68, 1)',
  } as ViewStyle,
});
