import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { useInsets } from '@/shell/widgets/useInsets';

export interface PlayerPanelProps {
  /** Counted from 1. */
  position: number;
  count: number;
  isAdding: boolean;
  onAdd(): void;
  onNext?(): void;
  onPrevious?(): void;
}

const nothing = () => {};

/** Leads through the list, at the bottom over the film. */
export function PlayerPanel({ position, count, isAdding, onAdd, onNext, onPrevious }: PlayerPanelProps) {
  const insets = useInsets();
  return (
    <View style={[styles.panel, { paddingBottom: insets.bottom + space.l }]}>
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
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    gap: space.m,
    paddingTop: space.l,
    paddingHorizontal: space.l,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    backgroundColor: color.ground,
  },
  row: { flexDirection: 'row', alignItems: 'center' },
  side: { flex: 1, flexDirection: 'row' },
  end: { justifyContent: 'flex-end' },
});
