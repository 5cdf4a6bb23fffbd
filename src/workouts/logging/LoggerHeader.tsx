import { StyleSheet, View } from 'react-native';

import { countOf, decimal } from '@/core/format';
import { StepperFrame } from '@/exercises/sets/StepperFrame';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { FittedText } from '@/shell/widgets/FittedText';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';

import { inlineWorkoutLoggerLayout as layout, workoutLoggingColors as colors } from './loggerLook';
import { completedSetCount, type InlineSetRow } from './setRules';

interface LoggerHeaderProps {
  exerciseName: string;
  rows: readonly InlineSetRow[];
  restSec: number;
  readOnly: boolean;
  onAddSet(): void;
  onRemoveSet(): void;
  onCollapse(): void;
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

function totalsOf(rows: readonly InlineSetRow[], restSec: number): string {
  const reps = sum(rows.map((row) => row.reps));
  const volume = sum(rows.map((row) => row.reps * row.weightKg));
  return `${countOf(reps, 'rep')} · ${decimal(volume)} kg volume · ${restSec}s rest`;
}

export function LoggerHeader({ exerciseName: name, rows, restSec, readOnly, ...actions }: LoggerHeaderProps) {
  const { onAddSet, onRemoveSet, onCollapse } = actions;
  const collapse = (
    <View style={styles.collapse}>
      <IconButton icon="chevron-up" label={`Collapse ${name}`} onPress={onCollapse} />
    </View>
  );
  return (
    <View style={[styles.header, !readOnly && styles.editable]}>
      <View style={styles.title}>
        <Icon name="dumbbell" size={22} color={colors.accent} />
        <View style={styles.texts}>
          <FittedText type="head" role="heading" minimumScale={layout.titleMinimumFontScale}>
            {name}
          </FittedText>
          <AppText type="caption" color={colors.muted}>
            {totalsOf(rows, restSec)}
          </AppText>
        </View>
        {readOnly && collapse}
      </View>
      {!readOnly && (
        <View style={styles.controls}>
          <View style={styles.count}>
            <StepperFrame
              ground="raised"
              decrease={{
                label: `Remove a set from ${name}`,
                disabled: rows.length <= 1,
                onPress: onRemoveSet,
              }}
              increase={{ label: `Add a set to ${name}`, disabled: false, onPress: onAddSet }}
            >
              <AppText type="figureS" color={colors.muted} align="center" style={styles.progress}>
                {completedSetCount(rows)}/{rows.length}
              </AppText>
            </StepperFrame>
          </View>
          {collapse}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { paddingVertical: space.m },
  editable: { minHeight: layout.editableHeaderMinHeight, paddingBottom: space.xs },
  title: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flexGrow: 1, flexShrink: 1 },
  controls: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', marginTop: space.s },
  count: { width: 112, height: 48 },
  progress: { flexGrow: 1, alignSelf: 'center' },
  // The arrow stands at the edge of the text, its touch area goes beyond it.
  collapse: { marginRight: (size.iconLarge - size.touch) / 2 },
});
