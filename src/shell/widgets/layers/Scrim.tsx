import { Pressable, StyleSheet } from 'react-native';

import { duration as durations } from '../../theme';
import { Eased } from '../look/Eased';
import { inkValue, type Ink } from '../look/ink';
import { useTapGuard } from '../press/useTapGuard';

interface ScrimProps {
  /** Left out where only a button ends the layer. */
  onPress?(): void;
  color?: Ink;
  duration?: number;
}

/** Dims the screen behind a layer; a tap on it closes the layer. */
export function Scrim({ onPress, color = 'scrim', duration = durations.fast }: ScrimProps) {
  const press = useTapGuard(onPress);
  return (
    <Eased
      at={1}
      enters="quad"
      opacity={[0, 1]}
      duration={duration}
      style={[styles.scrim, { backgroundColor: inkValue(color) }]}
    >
      {/* Without a name or a place in the tab order: the back key does the same for those who don't see it. */}
      <Pressable aria-hidden tabIndex={-1} onPress={press} style={styles.touch} testID="scrim" />
    </Eased>
  );
}

const styles = StyleSheet.create({
  scrim: { position: 'absolute', inset: 0 },
  touch: { flex: 1, cursor: 'auto' },
});
