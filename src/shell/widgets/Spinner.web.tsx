import { StyleSheet, View, type ViewStyle } from 'react-native';

import { arc, TURN_MS, type SpinnerProps } from './look/spinnerArc';

/** Turned by the browser, so that it goes on while scripts are busy. */
export function Spinner({ size = 20, color = 'accent' }: SpinnerProps) {
  return <View style={[styles.turns, arc(size, color)]} />;
}

const styles = StyleSheet.create({
  turns: {
    animationKeyframes: [{ '0%': { transform: 'rotate(-45deg)' }, '100%': { transform: 'rotate(315deg)' } }],
    animationDuration: `${TURN_MS}ms`,
    animationTimingFunction: 'linear',
    animationIterationCount: 'infinite',
  } as ViewStyle,
});
