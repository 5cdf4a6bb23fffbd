/*
 * Frames a part of a screen as a card, with an optional heading above whatever it is given.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

export interface SegmentCardProps {
  /**
   * Without a title, or with an empty one, the whole line is left out, and `action` with it.
   */
  title?: string;
  /** At the end of the title's line. */
  action?: ReactNode;
  children?: ReactNode;
}

export const SegmentCard = ({ title, action, children }: SegmentCardProps) => (
  <View style={styles.card}>
    {title && (
      <View style={styles.head}>
        <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.title}>
          {title}
        </AppText>
        {action}
      </View>
    )}
    {children}
  </View>
);

/**
 * The title takes all the room that is left, which pushes the action to the end.
 */
const styles = StyleSheet.create({
  card: { gap: space.m, padding: space.l, borderRadius: radius.card, backgroundColor: color.card },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
});
