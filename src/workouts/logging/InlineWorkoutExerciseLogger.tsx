import { memo, useRef } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { WorkoutRestTimer } from '@/exercises/sets/WorkoutRestTimer';
import { duration, radius, size, space } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Eased } from '@/shell/widgets/look/Eased';
import { Icon } from '@/shell/widgets/Icon';
import { PillButton } from '@/shell/widgets/buttons/PillButton';
import { StillView } from '@/shell/widgets/press/StillView';

import type { WorkoutExerciseItem } from '../records';
import { useUsualRestSec } from './changeExercise';
import { inlineWorkoutLoggerLayout as layout, workoutLoggingColors as colors } from './loggerLook';
import { LoggerHeader } from './LoggerHeader';
import { RefusedSet } from './RefusedSet';
import { canCompleteNextSet, type RestState } from './setRules';
import { SetRow, type SetRowHandle } from './SetRow';
import { useExerciseSets } from './useExerciseSets';

export interface InlineWorkoutExerciseLoggerProps {
  workoutId: string;
  item: WorkoutExerciseItem;
  readOnly: boolean;
  /** The sets that are done. The host keeps them: one that it doesn't hand back isn't shown as done. */
  completedSetNumbers?: readonly number[];
  /** The one rest of the host, whichever exercise it belongs to. */
  restState?: RestState | null;
  onCollapse(): void;
  onCompletedSetNumbersChange?(setNumbers: number[]): void;
  /** Gets what `startRest` takes. */
  onStartRest?(workoutId: string, workoutExerciseId: string, durationSec: number, triggeredAt: number): void;
  onExtendRest?(): void;
  onSkipRest?(): void;
}

const DEFAULT_REST_SEC = 60;
const nothing = () => {};

/** The sets of one exercise, open under the card of its workout. */
export const InlineWorkoutExerciseLogger = memo(function InlineWorkoutExerciseLogger(
  props: InlineWorkoutExerciseLoggerProps,
) {
  // Lists use their rows again for other workouts, but what was entered belongs to one exercise.
  return <Logger key={`${props.workoutId} ${props.item.workoutExerciseId}`} {...props} />;
});

function Logger(props: InlineWorkoutExerciseLoggerProps) {
  const { item, readOnly, restState, onCollapse, onExtendRest = nothing, onSkipRest = nothing } = props;
  const { name } = item;
  const usualRestSec = useUsualRestSec() || DEFAULT_REST_SEC;
  const restSec = Math.max(1, (readOnly && item.restSec) || usualRestSec);
  const sets = useExerciseSets({ ...props, restSec });
  const { rows, current } = sets;
  const currentRow = useRef<SetRowHandle>(null);
  const isComplete = rows.length > 0 && current === null;
  const addSetName = `Add a set to ${name}`;
  const isNarrow = useWindowDimensions().width < layout.narrowWidth;
  // A rest moves the buttons below the sets when it begins, and everything when it ends.
  const isSettling = useIsSettling(restState?.triggeredAt);

  return (
    <Eased at={1} enters="cubic" opacity={[0, 1]} translateY={[-6, 0]} duration={duration.base} style={styles.place}>
      <View style={[styles.panel, isNarrow && styles.narrow]}>
        <LoggerHeader
          exerciseName={name}
          rows={rows}
          restSec={restSec}
          readOnly={readOnly}
          onAddSet={sets.addSet}
          onRemoveSet={sets.removeSet}
          onCollapse={onCollapse}
        />
        <View style={styles.headings}>
          <AppText type="caption" color={colors.muted} style={styles.numberHeading}>
            #
          </AppText>
          <AppText type="caption" color={colors.muted} style={styles.heading}>
            Reps · Weight
          </AppText>
        </View>
        <View style={styles.rows}>
          {rows.map((row) => (
            <StillView key={row.setNumber} isStill={isSettling && (row.isCompleted || !restState)}>
              <SetRow
                ref={row.setNumber === current ? currentRow : undefined}
                exerciseName={name}
                row={row}
                isCurrent={!readOnly && row.setNumber === current}
                readOnly={readOnly}
                onChange={(values) => sets.enter(row, values)}
                onToggle={() => sets.toggle(row)}
              />
              <RefusedSet refusal={sets.refusalOf(row.setNumber)} onRetry={() => sets.retry(row.setNumber)} />
            </StillView>
          ))}
        </View>
        {!readOnly && restState && (
          <StillView isStill={isSettling} style={styles.part}>
            <WorkoutRestTimer
              triggeredAt={restState.triggeredAt}
              durationSec={restState.durationSec}
              onExtend={onExtendRest}
              onSkip={onSkipRest}
              onFinish={onSkipRest}
            />
          </StillView>
        )}
        {readOnly ? (
          <View style={[styles.part, styles.note]}>
            <Icon name="lock-outline" size={size.iconSmall} color={colors.muted} />
            <AppText type="small" color={colors.muted}>
              Read-only workout template
            </AppText>
          </View>
        ) : (
          <StillView isStill={isSettling} style={[styles.part, styles.footer]}>
            {rows.length === 0 ? (
              <Button label="Add set" name={addSetName} icon="plus" onPress={sets.addSet} />
            ) : (
              <>
                <View style={styles.addSet}>
                  <PillButton
                    label="Add set"
                    name={addSetName}
                    icon="plus"
                    look={addSetLook}
                    height={size.touch}
                    type="actionSmall"
                    side={space.s}
                    onPress={sets.addSet}
                  />
                </View>
                <Button
                  label={isComplete ? 'Exercise complete' : 'Complete set'}
                  name={isComplete ? `${name} exercise complete` : `Complete ${name} set ${current ?? 1}`}
                  disabled={!canCompleteNextSet(rows, false)}
                  onPress={() => currentRow.current?.toggle()}
                />
              </>
            )}
          </StillView>
        )}
      </View>
    </Eased>
  );
}

const addSetLook = { ground: 'transparent', ink: 'muted', light: true } as const;

const styles = StyleSheet.create({
  place: { marginHorizontal: layout.sideMargin, paddingHorizontal: layout.gutter },
  panel: {
    paddingHorizontal: layout.inset,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.inner,
    backgroundColor: colors.card,
  },
  narrow: { paddingHorizontal: layout.narrowInset },
  headings: { flexDirection: 'row', marginTop: -space.xs, marginBottom: space.xs },
  numberHeading: { width: 32 },
  heading: { fontWeight: '500' },
  rows: { marginBottom: 6 },
  part: { borderTopWidth: 1, borderTopColor: colors.separator },
  note: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: size.touch },
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingVertical: 11,
  },
  addSet: { marginLeft: -space.xs },
});
