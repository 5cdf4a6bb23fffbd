import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, space } from '@/shell/theme';
import { gradient } from '@/shell/widgets/look/gradient';
import { IconButton } from '@/shell/widgets/IconButton';
import { useInsets } from '@/shell/widgets/look/useInsets';

/** The row at the top of a film, with the title and what belongs to it as its children. */
export function PlayerHeader({ onBack, children }: { onBack(): void; children: ReactNode }) {
  const insets = useInsets();
  return (
    <View style={[styles.header, { paddingTop: insets.top + space.s }]}>
      <IconButton icon="arrow-left" label="Back" color="text" onPress={onBack} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingHorizontal: space.s,
    paddingBottom: space.xl,
    // Dark enough for white text on any film.
    ...gradient(`to bottom, ${color.scrim}, ${color.transparent}`),
  },
});
