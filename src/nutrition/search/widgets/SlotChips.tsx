/*
 * Offers the meal slots as a sideways scrolling row of chips. The caller holds the choice and gets
 * it back by `key`, while `id` only identifies a chip to React.
 */
import { ScrollView, StyleSheet } from 'react-native';

import { Chip } from '@/shell/form';
import { space } from '@/shell/theme';

import type { MealSlot } from '../../records';

interface SlotChipsProps {
  slots: readonly MealSlot[];
  /** The key of the one that the foods go to. */
  chosen: string;
  onChoose(key: string): void;
}

/**
 * With taps "handled", a chip reacts at once while the keyboard is open, instead of the first tap
 * just closing it.
 */
export const SlotChips = ({ slots, chosen, onChoose }: SlotChipsProps) => (
  <ScrollView
    horizontal
    keyboardShouldPersistTaps="handled"
    showsHorizontalScrollIndicator={false}
    style={styles.row}
    contentContainerStyle={styles.chips}
  >
    {slots.map(({ id, key, name }) => (
      <Chip key={id} label={name} selected={key === chosen} onPress={() => onChoose(key)} />
    ))}
  </ScrollView>
);

/**
 * A ScrollView would otherwise grow to fill its column.
 */
const styles = StyleSheet.create({
  row: { flexGrow: 0 },
  chips: { gap: space.s, paddingVertical: space.xs, paddingHorizontal: space.l },
});
