/*
 * Wraps a segment's cards in a scroll view with even gaps.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import { useBottomSpace } from '@/shell/useBottomSpace';
import { space } from '@/shell/theme';

/** The cards of a segment, one below the other. */
export function SegmentScroll({ children }: { children: ReactNode }) {
  // Added as padding inside the content, so the last card can be scrolled clear of whatever takes
  // up the bottom of the screen.
  const bottomSpace = useBottomSpace();
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({ content: { gap: space.s, paddingTop: space.s, paddingHorizontal: space.l } });
