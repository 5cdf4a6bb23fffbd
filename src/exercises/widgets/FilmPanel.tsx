import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { useInsets } from '@/shell/widgets/look/useInsets';

/** Lies at the bottom over a film, with what can be done with it. */
export function FilmPanel({ children }: { children: ReactNode }) {
  const insets = useInsets();
  return <View style={[styles.panel, { paddingBottom: insets.bottom + space.l }]}>{children}</View>;
}

const styles = StyleSheet.create({
  panel: {
    gap: space.m,
    paddingTop: space.l,
    paddingHorizontal: space.l,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    backgroundColor: color.ground,
  },
});
