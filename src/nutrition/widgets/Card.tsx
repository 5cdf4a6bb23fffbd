import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

interface CardProps {
  title?: string;
  /** Its rows bring air of their own. */
  hasRows?: boolean;
  children: ReactNode;
}

export const Card = ({ title, hasRows, children }: CardProps) => (
  <View style={[styles.card, hasRows && styles.rows]}>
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
  rows: { gap: 0, paddingVertical: space.xs },
});
