/*
 * Frames a part of a form as a card with a heading, an optional hint and whatever fields it is
 * given.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { radius, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { OptionalTag } from './OptionalTag';
import { BORDER, CARD } from './palette';

export interface SectionCardProps {
  title: string;
  hint?: string;
  optional?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/**
 * The content begins at a distance of `space.m` either way: below a hint that is the hint's own
 * margin, and without one an empty spacer. An empty hint counts as none.
 */
export function SectionCard({ title, hint, optional, style, children }: SectionCardProps) {
  return (
    <View style={[styles.card, style]}>
      <View style={styles.row}>
        <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.title}>
          {title}
        </AppText>
        {optional && <OptionalTag />}
      </View>
      {hint ? (
        <AppText type="small" color="muted" style={styles.hint}>
          {hint}
        </AppText>
      ) : (
        <View style={styles.gap} />
      )}
      {children}
    </View>
  );
}

/**
 * Cards bring their own margin below, so a list of them needs no gap; `style` comes last and can
 * take it away.
 */
const styles = StyleSheet.create({
  card: {
    marginBottom: space.m,
    padding: space.l,
    borderWidth: 1,
    borderColor: BORDER,
    borderRadius: radius.card,
    backgroundColor: CARD,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
  hint: { marginTop: 2, marginBottom: space.m },
  gap: { height: space.m },
});
