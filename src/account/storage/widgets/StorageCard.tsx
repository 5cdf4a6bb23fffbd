/*
 * Draws a card with a title, a line below it and any content.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

interface StorageCardProps {
  title: string;
  subtitle: string;
  children: ReactNode;
}

/**
 * Title and subtitle share one view, and so do the children, so the card's gap falls once between
 * the two blocks and not between the children.
 */
export const StorageCard = ({ title, subtitle, children }: StorageCardProps) => (
  <View style={styles.card}>
    <View>
      <AppText type="head" role="heading" aria-level={2}>
        {title}
      </AppText>
      <AppText type="small" color="muted">
        {subtitle}
      </AppText>
    </View>
    <View>{children}</View>
  </View>
);

const styles = StyleSheet.create({
  card: { gap: space.m, padding: space.l, borderRadius: radius.card, backgroundColor: color.card },
});
