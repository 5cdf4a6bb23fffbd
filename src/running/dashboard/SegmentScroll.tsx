/*
 * Gives the segments one common scrolling column, with pull to refresh wired to the state the
 * dashboard hands down.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import { RefreshControl } from '@/shell/gestures/RefreshControl';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { space } from '@/shell/theme';

import type { SegmentProps } from './SegmentProps';

/** The cards of a segment, one below the other. */
export function SegmentScroll({ refreshing, onRefresh, children }: SegmentProps & { children: ReactNode }) {
  // Added to the content and not to the scroller, so cards still pass through that space while the
  // last one can be scrolled clear of it.
  const bottomSpace = useBottomSpace();
  return (
    <ScrollView
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={onRefresh} />}
      style={styles.scroller}
      contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scroller: { flex: 1 },
  content: { flexGrow: 1, gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
});
