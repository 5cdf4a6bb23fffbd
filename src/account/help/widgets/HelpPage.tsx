/*
 * Gives the help pages their common frame: a header, a scrolling body and a closing line that
 * points to the feedback form. HelpPage puts its children above that line, and HelpSection is the
 * block to fill it with, a heading over a card. The scroll view takes keyboard focus, so a page
 * without buttons can be scrolled by keys as well.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { goUp } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

/** A page to read. Its arrow leads to the help, wherever it was opened from. */
export function HelpPage({ title, children }: { title: string; children: ReactNode }) {
  // Goes on the scrolled content and not on the screen, so the text can run to the lower edge
  // while its end still scrolls clear of it.
  const bottomSpace = useBottomSpace(space.xxxl);
  return (
    <View style={styles.screen}>
      <ScreenHeader title={title} onBack={() => goUp('/(tabs)/profile/help')} />
      <ScrollView tabIndex={0} contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        {children}
        <AppText type="small" color="muted" align="center" style={styles.end}>
          Still stuck? Send us a message from Profile → Help & Support → Feedback.
        </AppText>
      </ScrollView>
    </View>
  );
}

/**
 * The heading has level 2, below the title of the page. The card pads only its sides here, so the
 * children bring their own space above and below.
 */
export const HelpSection = ({ icon, title, children }: { icon: IconName; title: string; children: ReactNode }) => (
  <View style={styles.section}>
    <View style={styles.heading}>
      <Icon name={icon} size={size.iconMedium} color="accent" />
      <AppText type="head" role="heading" aria-level={2} style={styles.title}>
        {title}
      </AppText>
    </View>
    <View style={styles.card}>{children}</View>
  </View>
);

/**
 * In card, surface.card is spread last, so a value that it sets wins over the padding before it.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { paddingTop: space.s, paddingHorizontal: space.l },
  section: { gap: space.m, marginTop: space.xl },
  heading: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
  card: { paddingHorizontal: space.l, ...surface.card },
  end: { marginTop: space.xxl },
});
