import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

export const Card = ({ title, children }: { title?: string; children: ReactNode }) => (
  <View style={styles.card}>
    {title && (
      <AppText type="over" color="muted" role="heading" aria-level={2}>
        {title}
      </AppText>
    )}
    {children}
  </View>
);

const styles = StyleSheet.create({
  card: { gap: space.m, padding: space.l, borderRadius: radius.card, backgroundColor: color.card },
});
