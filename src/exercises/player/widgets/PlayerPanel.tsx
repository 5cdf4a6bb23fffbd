/*
 * Shows the place in the list between Prev and Next, with the button for the last workout above.
 * It keeps no state: a missing callback is what disables a direction.
 */
import { StyleSheet, View } from 'react-native';

import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import { FilmPanel } from '../../widgets/FilmPanel';

export interface PlayerPanelProps {
  /** Counted from 1. */
  position: number;
  /**
   * Those loaded so far. While a further page can be fetched, onNext is there even at "20 / 20",
   * and the count grows after it.
   */
  count: number;
  isAdding: boolean;
  onAdd(): void;
  onNext?(): void;
  onPrevious?(): void;
}

/**
 * Fills onPress where a direction is missing and its button disabled.
 */
const nothing = () => {};

/** Leads through the list, at the bottom over the film. */
export function PlayerPanel({ position, count, isAdding, onAdd, onNext, onPrevious }: PlayerPanelProps) {
  // Both sides take an equal share of the row, so the figure stays centred though the buttons
  // differ in width.
  return (
    <FilmPanel>
      <Button label="Add to Last Workout" kind="quiet" icon="plus" stretch busy={isAdding} onPress={onAdd} />
      <View style={styles.row}>
        <View style={styles.side}>
          <Button label="‹ Prev" kind="text" disabled={!onPrevious} onPress={onPrevious ?? nothing} />
        </View>
        <AppText type="figureS" align="center">{`${position} / ${count}`}</AppText>
        <View style={[styles.side, styles.end]}>
          <Button label="Next ›" disabled={!onNext} onPress={onNext ?? nothing} />
        </View>
      </View>
    </FilmPanel>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  side: { flex: 1, flexDirection: 'row' },
  end: { justifyContent: 'flex-end' },
});
