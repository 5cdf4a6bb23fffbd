/*
 * Frames its children as a card and lays a coloured stripe along the left edge. The status only
 * picks the stripe's colour; one without an entry gets no stripe, but the content stays where it
 * is.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { space, surface } from '@/shell/theme';
import { inkValue } from '@/shell/widgets/look/ink';

import { findStatusMeta } from '../sessionStatuses';

export interface StripedCardProps {
  status: string;
  /** The one that matters now. */
  isRaised?: boolean;
  children: ReactNode;
}

/** Its edge has the colour of the session's status. */
export function StripedCard({ status, isRaised, children }: StripedCardProps) {
  const meta = findStatusMeta(status);
  return (
    <View style={[styles.card, isRaised && styles.raised]}>
      {meta && <View style={[styles.stripe, { backgroundColor: inkValue(meta.color) }]} />}
      {children}
    </View>
  );
}

/**
 * Used for the stripe's width and added to the left padding, because the absolutely placed stripe
 * takes no room of its own.
 */
const STRIPE = 4;

const styles = StyleSheet.create({
  card: {
    padding: space.l,
    paddingLeft: space.l + STRIPE,
    overflow: 'hidden',
    ...surface.card,
  },
  raised: surface.raised,
  stripe: { position: 'absolute', top: 0, bottom: 0, left: 0, width: STRIPE },
});
