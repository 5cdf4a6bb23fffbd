import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View, type LayoutChangeEvent } from 'react-native';

import { Chip } from '@/shell/form';
import { space } from '@/shell/theme';

import type { MealSlot } from '../records';

interface SlotChipsProps {
  slots: readonly Pick<MealSlot, 'key' | 'name'>[];
  /** The key of the one that the food goes to. */
  chosen: string;
  onChoose(key: string): void;
}

/** To which section of the diary something goes. */
export function SlotChips({ slots, chosen, onChoose }: SlotChipsProps) {
  const view = useRef<ScrollView>(null);
  const [first] = useState(chosen);
  const showFirst = ({ nativeEvent }: LayoutChangeEvent) =>
    view.current?.scrollTo({ x: nativeEvent.layout.x - space.xxxl, animated: false });
  return (
    <ScrollView
      ref={view}
      horizontal
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      style={styles.row}
      contentContainerStyle={styles.chips}
    >
      {slots.map(({ key, name }) => (
        // The one that the screen begins with may lie beyond the edge.
        <View key={key} onLayout={key === first ? showFirst : undefined}>
          <Chip label={name} selected={key === chosen} onPress={() => onChoose(key)} />
        </View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { flexGrow: 0 },
  chips: { gap: space.s, paddingVertical: space.xs, paddingHorizontal: space.l },
});
