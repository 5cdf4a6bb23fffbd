/*
 * Explains the plain colours of the week strip with a dot and a word for each entry that
 * `weekLegend` finds in the week.
 */
import { StyleSheet, View } from 'react-native';

import { color, planDayColor, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { RunPlanWeek } from '../../plan';
import { weekLegend } from './weekDays';

/**
 * The label is the React key, so two entries must not share one. The edge depends on the entry's
 * colour, not on its label.
 */
export const WeekStripLegend = ({ week }: { week: RunPlanWeek }) => (
  <View style={styles.legend}>
    {weekLegend(week).map((entry) => (
      <View key={entry.label} style={styles.entry}>
        <View
          style={[
            styles.dot,
            { backgroundColor: entry.color },
            // As dark as the card it lies on.
            entry.color === planDayColor.rest && styles.edged,
          ]}
        />
        <AppText type="small" color="muted">
          {entry.label}
        </AppText>
      </View>
    ))}
  </View>
);

/**
 * Entries that do not fit beside each other wrap, and `rowGap` then parts the rows.
 */
const styles = StyleSheet.create({
  legend: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 14, rowGap: space.xs, paddingHorizontal: 10 },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: radius.pill },
  edged: { borderWidth: 1, borderColor: color.faint },
});
