import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { TAB_BAR_HEIGHT, tabBarBottomOffset } from '@/shell/tabs/barGeometry';
import { color, size, space } from '@/shell/theme';
import { gradient } from '@/shell/widgets/gradient';
import { useInsets } from '@/shell/widgets/useInsets';

interface ClipLayoutProps {
  /** Fills the screen. */
  children: ReactNode;
  /** Whose clip it is, and what it shows. */
  about: ReactNode;
  /** The buttons. */
  rail: ReactNode;
}

/** What lies over a clip keeps clear of the floating tab bar. */
export function ClipLayout({ children, about, rail }: ClipLayoutProps) {
  const barTop = tabBarBottomOffset(useInsets().bottom) + TAB_BAR_HEIGHT;
  return (
    <View style={styles.clip}>
      {children}
      <View style={styles.shade} />
      <View style={[styles.about, { bottom: barTop + 14 }]}>{about}</View>
      <View style={[styles.rail, { bottom: barTop + 10 }]}>{rail}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  clip: { flex: 1, overflow: 'hidden', backgroundColor: color.ground },
  shade: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: '40%',
    pointerEvents: 'none',
    ...gradient(`to top, ${color.scrim}, ${color.transparent}`),
  },
  about: {
    position: 'absolute',
    left: space.l,
    right: space.m + size.touch + space.l,
    gap: space.s,
    pointerEvents: 'box-none',
  },
  rail: { position: 'absolute', right: space.m, pointerEvents: 'box-none' },
});
