/*
 * Arranges the diary's sections by dragging. The order lives in a local copy while the sheet is
 * open, and each drag passes through `moved` to make the next one. Closing compares the ids with
 * the store's list and sends the whole new order only if they differ.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import { DragList } from '@/shell/gestures/DragList';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon, iconNamed } from '@/shell/widgets/Icon';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { MealSlot } from '../../records';
import { useNutritionStore } from '../../store';

const ROW_H = 56;

const keyOf = ({ id }: MealSlot) => id;
const nameOf = ({ name }: MealSlot) => name;

/**
 * The target place is counted in the list without the moved slot. With A, B, C, moving A by 1
 * gives place 0 + 1 in B, C, and so B, A, C. A move past either end returns the very same list, so
 * React has nothing to draw.
 */
function moved(slots: readonly MealSlot[], slot: MealSlot, places: number): readonly MealSlot[] {
  const others = slots.filter(({ id }) => id !== slot.id);
  const place = slots.findIndex(({ id }) => id === slot.id) + places;
  return place < 0 || place > others.length ? slots : [...others.slice(0, place), slot, ...others.slice(place)];
}

/** There is no way to cancel: however it is closed, the diary takes over the order. */
export function ReorderSheet({ onClose }: { onClose(): void }) {
  const saved = useNutritionStore((store) => store.slots);
  // Copied once on opening; later changes to the store's slots don't reach the list being dragged.
  const [slots, setSlots] = useState(saved);
  // Builds on the latest order rather than the rendered one, so moves in quick succession add up.
  const move = useCallback((slot: MealSlot, places: number) => setSlots((now) => moved(now, slot, places)), []);

  // The sheet closes before the order is saved, so a failure has to be told in an alert.
  const finish = () => {
    onClose();
    // Dragging a section away and back again ends here, without a request.
    if (slots.every((slot, place) => slot.id === saved[place]?.id)) return;
    useNutritionStore
      .getState()
      .reorderSlots(slots.map(keyOf))
      .catch(() => appAlert('Error', 'Could not save the new order. Try again.'));
  };

  return (
    <Sheet
      title="Reorder sections"
      onClose={finish}
      footer={<Button label="Done" size="large" stretch onPress={finish} />}
    >
      <AppText type="small" color="soft" style={styles.hint}>
        Hold a section, then drag it where you want it.
      </AppText>
      <DragList items={slots} keyOf={keyOf} nameOf={nameOf} rowHeight={ROW_H} onMove={move} renderItem={renderSlot} />
    </Sheet>
  );
}

/**
 * An icon name that isn't known falls back to the cutlery.
 */
const renderSlot = ({ icon, name }: MealSlot) => (
  <View style={styles.row}>
    <Icon name={iconNamed(icon, 'silverware-fork-knife')} size={20} color="soft" />
    <AppText type="bodyStrong" numberOfLines={1} style={styles.name}>
      {name}
    </AppText>
  </View>
);

const styles = StyleSheet.create({
  hint: { paddingBottom: space.s },
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m },
  name: { flex: 1 },
});
