/*
 * Lets somebody reorder and hide Home's panels in a sheet, or go back to the recommended layout.
 * The list is derived from the stored order, and each change goes through the preferences store,
 * whose new order then flows back into the list. Dragging is handled here, the buttons of a row in
 * `PanelRow`.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useProfileStore } from '@/core/profile/store';
import { DragList } from '@/shell/gestures/DragList';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import { optionOf, panelsFor, type HomePanelKey } from './panels';
import { PanelRow } from './PanelRow';
import { useHomePrefsStore } from './store';

/**
 * Handed to the list as the height of its rows; `PanelRow` sets none itself, so a taller row needs
 * a change here.
 */
const PREF_ROW_H = 53;

/**
 * These three stand outside the component so that the list gets the same functions at each render.
 */
const keyOf = (panel: HomePanelKey) => panel;
const nameOf = (panel: HomePanelKey) => optionOf(panel).label;
const renderPanel = (panel: HomePanelKey) => <PanelRow panel={panel} />;

/** Here somebody says what Home shows, and in which order. */
export function CustomizeSheet({ onClose }: { onClose(): void }) {
  const { order, moveBy, applyRecommended } = useHomePrefsStore();
  const nutritionTracking = useProfileStore((store) => store.nutritionTracking);
  // Without nutrition tracking, its panels are left out here but keep their places in `order`.
  // `moveBy` filters in the same way, so a place in this list means the same to both.
  const panels = useMemo(() => panelsFor(order, nutritionTracking), [order, nutritionTracking]);
  const { isBusy, run } = useWork({ alert: 'Error' });
  // `applyRecommended` rejects when the profile can't be fetched, and the message is for that
  // case.
  const reset = () => void run(applyRecommended, () => 'Could not reset the layout. Try again.');

  return (
    <Sheet title="Customize your dashboard" onClose={onClose}>
      <DragList
        items={panels}
        keyOf={keyOf}
        nameOf={nameOf}
        rowHeight={PREF_ROW_H}
        onMove={moveBy}
        renderItem={renderPanel}
      />
      <View style={styles.reset}>
        <Button label="Reset to recommended" kind="quiet" stretch busy={isBusy} onPress={reset} />
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({ reset: { marginTop: space.l } });
