/*
 * Draws the row of chips that narrows the history to one type of run. It holds no state: the
 * chosen filter comes in as value, and a tap hands the new one to onChange.
 */
import { ScrollView, StyleSheet, View } from 'react-native';

import { Chip } from '@/shell/form';
import { color, runTypeColor, space } from '@/shell/theme';

import { RUN_TYPE_LABEL } from '../../format';
import type { RunType } from '../../records';

/**
 * 'all' is no run type, so it has to be handled before a filter is used to look anything up by
 * type.
 */
export type RunFilter = 'all' | RunType;

/**
 * The chips appear in this order. 'walk' is left out because it is drawn by itself behind the
 * divider; a type added here gets its chip without further change.
 */
const RUNS: readonly RunFilter[] = ['all', 'easy', 'tempo', 'interval', 'long', 'race'];
const labelOf = (filter: RunFilter) => (filter === 'all' ? 'All' : RUN_TYPE_LABEL[filter]);

interface HistoryFilterProps {
  value: RunFilter;
  onChange(filter: RunFilter): void;
}

export function HistoryFilter({ value, onChange }: HistoryFilterProps) {
  // Serves the mapped chips and the single walk chip alike. Only walk brings its own colour, the
  // others leave it undefined.
  const chip = (filter: RunFilter) => (
    <Chip
      key={filter}
      label={labelOf(filter)}
      selected={filter === value}
      color={filter === 'walk' ? runTypeColor.walk : undefined}
      onPress={() => onChange(filter)}
    />
  );
  return (
    <ScrollView
      horizontal
      nestedScrollEnabled
      showsHorizontalScrollIndicator={false}
      style={styles.row}
      contentContainerStyle={styles.chips}
    >
      {RUNS.map(chip)}
      <View style={styles.divider} />
      {chip('walk')}
    </ScrollView>
  );
}

/**
 * The negative margin and the chips' padding are both space.l: the row scrolls out over the
 * margin, while the first chip still lines up with what is above. Change them together.
 */
const styles = StyleSheet.create({
  // To the edges of the screen.
  row: { flexGrow: 0, marginHorizontal: -space.l },
  chips: { alignItems: 'center', gap: space.s, paddingVertical: space.s, paddingHorizontal: space.l },
  divider: { width: 1, height: 20, backgroundColor: color.outline },
});
