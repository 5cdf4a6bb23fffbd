import { StyleSheet, View, type ViewProps } from 'react-native';

export interface StillViewProps extends ViewProps {
  /** What is in it takes no touches then, and looks as before. */
  isStill: boolean;
}

/** For what moves under the finger: see `useIsSettling`. */
export const StillView = ({ isStill, style, ...view }: StillViewProps) => (
  <View {...view} aria-disabled={isStill || undefined} style={[style, isStill && styles.still]} />
);

const styles = StyleSheet.create({ still: { pointerEvents: 'none' } });
