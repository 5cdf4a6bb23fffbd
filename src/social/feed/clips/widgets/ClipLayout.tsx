import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { TAB_BAR_HEIGHT, tabBarBottomOffset } from '@/shell/tabs/barGeometry';
import { color, space } from '@/shell/theme';
import { gradient } from '@/shell/widgets/look/gradient';
import { useInsets } from '@/shell/widgets/look/useInsets';

interface ClipLayoutProps {
  /** Fills the screen. */
  children: ReactNode;
  /** Whose clip it is, and what it shows. */
  about: ReactNode;
  /** The buttons. */
  rail: ReactNode;
  /** A picture ends above the texts, so that its edge doesn't run through them. */
  endsAbove?: boolean;
}

/** Below it there is no room for the buttons under each other, nor for a picture above the texts: it is held sideways. */
const LOW = 480;
export const useIsLow = () => useWindowDimensions().height < LOW;

/** What lies over a clip keeps clear of the floating tab bar. */
export function ClipLayout({ children, about, rail, endsAbove }: ClipLayoutProps) {
  const barTop = tabBarBottomOffset(useInsets().bottom) + TAB_BAR_HEIGHT;
  return (
    <View style={styles.clip}>
      <View style={endsAbove ? styles.above : styles.filling}>{children}</View>
      {!endsAbove && <View style={styles.shade} />}
      <View style={[styles.over, !endsAbove && styles.floating, { paddingBottom: barTop + space.m }]}>
        <View style={styles.about}>{about}</View>
        {rail}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  clip: { flex: 1, overflow: 'hidden', backgroundColor: color.ground },
  filling: { position: 'absolute', inset: 0 },
  above: { flex: 1 },
  shade: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: '40%',
    pointerEvents: 'none',
    ...gradient(`to top, ${color.scrim}, ${color.transparent}`),
  },
  over: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: space.l,
    paddingTop: space.m,
    paddingLeft: space.l,
    paddingRight: space.m,
    pointerEvents: 'box-none',
  },
  floating: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  about: { flex: 1, gap: space.s, pointerEvents: 'box-none' },
});
