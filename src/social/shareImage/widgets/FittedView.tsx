import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useKnownSize } from '@/shell/useKnownSize';

interface FittedViewProps {
  width: number;
  height: number;
  children: ReactNode;
}

/** Shows what has a size of its own whole, in the middle of the room that is left: smaller where it must be. */
export function FittedView({ width, height, children }: FittedViewProps) {
  const [room, measure] = useKnownSize();
  const scale = Math.min(1, room.width / width, room.height / height);
  return (
    <View onLayout={measure} style={styles.room}>
      {scale > 0 && <View style={[styles.inside, { width, height, transform: [{ scale }] }]}>{children}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  room: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'box-none' },
  inside: { flexShrink: 0 },
});
