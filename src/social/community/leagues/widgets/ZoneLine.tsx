/*
 * Draws a labelled line between board rows where a zone ends or begins, with text and line in the
 * ink of that zone.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { inkValue } from '@/shell/widgets/look/ink';

import { zoneInk, type ZoneMark } from '../zones';

/**
 * Only moving up or down has a line; there is no label for staying.
 */
const labels: Record<ZoneMark, string> = { promotion: '▲ PROMOTION', demotion: '▼ DEMOTION' };

/** Parts those who stay from those who move. */
export const ZoneLine = ({ zone }: { zone: ZoneMark }) => (
  <View style={styles.row}>
    <AppText type="over" color={zoneInk[zone]}>
      {labels[zone]}
    </AppText>
    <View style={[styles.line, { backgroundColor: inkValue(zoneInk[zone]) }]} />
  </View>
);

/**
 * The side padding equals that of a board row, so the label starts where the ranks' column does.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: 28, paddingHorizontal: space.l },
  line: { flex: 1, height: 1, opacity: 0.4 },
});
