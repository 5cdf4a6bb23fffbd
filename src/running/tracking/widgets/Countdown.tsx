/*
 * Shows the seconds left in large type, as a polite live region, so that a screen reader announces
 * each new value without cutting off what it is saying.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import type { Ink } from '@/shell/widgets/look/ink';

/** Takes the place of everything that nobody chooses any more. */
export const Countdown = ({ value, lit }: { value: number; lit: Ink }) => (
  <View role="status" accessibilityLiveRegion="polite" style={styles.countdown}>
    <AppText type="figureXXL" align="center" color={lit}>
      {value}
    </AppText>
    <AppText type="head" color="soft" align="center">
      Get ready…
    </AppText>
  </View>
);

/**
 * Fills the height that the scrolling column has to spare, so the number stands in the middle of
 * it.
 */
const styles = StyleSheet.create({
  countdown: { flex: 1, justifyContent: 'center', gap: space.s, paddingVertical: space.xl },
});
