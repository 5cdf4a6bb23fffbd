/*
 * Draws a session's status as a small outlined label, with one colour for both text and border.
 */
import { StyleSheet, View } from 'react-native';

import { radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { inkValue } from '@/shell/widgets/look/ink';

import { findStatusMeta } from '../sessionStatuses';

/** Outlined, so that the colour doesn't compete with the buttons. */
export function StatusBadge({ status }: { status: string }) {
  // A status without an entry shows its raw text in the muted colour, so that a new one from the
  // server is still readable.
  const { label, color } = findStatusMeta(status) ?? { label: status, color: 'muted' as const };
  return (
    <View style={[styles.badge, { borderColor: inkValue(color) }]}>
      <AppText type="caption" color={color} style={styles.label}>
        {label}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { paddingVertical: 2, paddingHorizontal: space.s, borderWidth: 1, borderRadius: radius.tag },
  label: { fontWeight: '700' },
});
