import type { ReactNode } from 'react';
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';

import { space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

interface SettingsCardProps {
  title?: string;
  /** Tells where its heading lies, for a screen that leads there. */
  onLayout?(event: LayoutChangeEvent): void;
  children: ReactNode;
}

/** Settings that belong together, under their heading. */
export const SettingsCard = ({ title, onLayout, children }: SettingsCardProps) => (
  <View onLayout={onLayout}>
    {title && (
      <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.title}>
        {title}
      </AppText>
    )}
    <View style={styles.card}>{children}</View>
  </View>
);

const styles = StyleSheet.create({
  title: { marginTop: space.m, marginBottom: space.s },
  card: {
    paddingHorizontal: space.l,
    paddingVertical: space.xs,
    ...surface.card,
  },
});
