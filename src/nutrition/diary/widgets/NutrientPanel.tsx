/*
 * Shows the day's micronutrients as two rows of cells, or a note when there are none.
 * nutrientValues makes the cells out of the summary and the goal, and a press hands the same
 * object on as the target of the breakdown, so nothing has to be looked up again.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import type { DaySummary, NutritionGoal } from '../../goalRecords';
import { nutrientValues, type BreakdownTarget, type NutrientValue } from '../nutrients';

export interface NutrientPanelProps {
  summary: DaySummary;
  goal: NutritionGoal | null;
  onBreakdown(target: BreakdownTarget): void;
}

/**
 * Cells in the first row; the rest go into the second, so that seven would stand as 4 and 3. Cells
 * share the width of their row, which makes those of a shorter row wider.
 */
const FIRST_ROW = 4;

/** What nobody looks at every day. */
export function NutrientPanel({ summary, goal, onBreakdown }: NutrientPanelProps) {
  // The check reads the amounts in the summary, not the `value` that the cells show. A single
  // amount other than 0 brings up the whole panel, zeros included.
  const values = nutrientValues(summary, goal);
  if (values.every(({ field }) => summary[field] === 0)) {
    return (
      <AppText type="small" color="muted" style={styles.nothing}>
        No micronutrient data on today's entries. Foods logged from search or barcode carry fiber, sugar, sodium and
        more automatically — manual and older entries don't.
      </AppText>
    );
  }
  // The index does as a key because the two rows never change places.
  return (
    <View style={styles.panel}>
      {[values.slice(0, FIRST_ROW), values.slice(FIRST_ROW)].map((row, index) => (
        <View key={index} style={styles.row}>
          {row.map((nutrient) => (
            <NutrientCell key={nutrient.field} {...nutrient} onPress={() => onBreakdown(nutrient)} />
          ))}
        </View>
      ))}
    </View>
  );
}

/**
 * `ink` comes with the nutrient, so the cell itself judges no amount against the goal.
 */
const NutrientCell = ({ title, value, ink, onPress }: NutrientValue & { onPress(): void }) => (
  <Touchable role="button" aria-label={`${title}: ${value}`} onPress={onPress} style={styles.cell}>
    <AppText type="bodyStrong" color={ink} numberOfLines={1}>
      {value}
    </AppText>
    <AppText type="caption" color="soft" numberOfLines={2} align="center">
      {title}
    </AppText>
  </Touchable>
);

const styles = StyleSheet.create({
  nothing: { paddingBottom: space.l },
  panel: { gap: space.s, paddingBottom: space.l },
  row: { flexDirection: 'row', gap: space.s },
  cell: {
    flex: 1,
    minWidth: 0,
    minHeight: size.buttonLarge,
    alignItems: 'center',
    paddingHorizontal: space.xs,
    paddingVertical: space.s,
    borderRadius: radius.inner,
    backgroundColor: color.control,
  },
});
