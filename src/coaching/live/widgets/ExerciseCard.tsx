/*
 * Draws one exercise with a row for each planned set: inputs for the coach, plain values for
 * anybody else. Apart from the fold, what it shows comes in through props. A set that is logged or
 * taken back goes out through `actions`, the store changes, and the card is drawn again with the
 * new `exercise` and `rest`. The planned count and the logged sets together settle the rows, the
 * next set, the progress and whether the rest timer shows.
 */
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';
import type { Rest } from '@/exercises/sets/rest';
import { WorkoutRestTimer } from '@/exercises/sets/WorkoutRestTimer';

import { completedSets, exerciseKey, isTimed, type SessionExercise } from '../../sessionRecords';
import { RefusedEdits } from '../../widgets/RefusedEdits';
import type { LiveActions } from '../store';
import { plannedText, targetOf } from '../texts';
import { CardHead } from './CardHead';
import { CompletedEdge } from './CompletedEdge';
import { FollowedSet } from './FollowedSet';
import { SetRow } from './SetRow';

interface ExerciseCardProps {
  sessionId: string;
  exercise: SessionExercise;
  /**
   * Undefined while the exercise has no rest running. Even a given rest stays hidden once as many
   * sets are completed as are planned.
   */
  rest: Rest | undefined;
  /** Anybody but the "coach" only watches. */
  viewerRole: string;
  /** The next exercise to do. */
  isCurrent: boolean;
  /** Always the same, so that only cards with news are drawn. */
  actions: Pick<LiveActions, 'logSet' | 'changeSetCount' | 'extendRest' | 'endRest'>;
}

/** An exercise of a live session, with its sets and the rest between them. */
export const ExerciseCard = memo(function ExerciseCard(props: ExerciseCardProps) {
  const { sessionId, exercise, rest, viewerRole, isCurrent, actions } = props;
  const { displayName, sets, weightKg } = exercise;
  // The store looks up both the exercise and its rest by this key, so the actions below take `key`
  // and not `exercise.id`.
  const key = exerciseKey(exercise);
  // Kept here and not in the store: folding is a matter of this screen alone, and a card that
  // mounts anew is open again.
  const [isOpen, setIsOpen] = useState(true);
  const isCoach = viewerRole === 'coach';
  const doneCount = completedSets(exercise).length;

  // By number, since logs may have gaps and needn't be in order. Should a number occur twice, the
  // later entry wins.
  const logged = new Map(exercise.loggedSets.map((set) => [set.setNumber, set]));
  // The planned count decides how many rows there are, not the logs. With 3 sets and only set 2
  // logged, rows 1 and 3 get null; a log numbered 4 would get no row.
  const rows = Array.from({ length: sets }, (_, index) => ({
    setNumber: index + 1,
    set: logged.get(index + 1) ?? null,
    targetReps: targetOf(exercise),
    isInSeconds: isTimed(exercise),
    targetWeight: weightKg,
  }));
  // The first row that isn't completed, so a set that was taken back comes up again before later
  // ones: with 1 and 3 completed it is 2. Undefined when all are completed or another exercise is
  // current, and then no row is marked.
  const next = isCurrent ? rows.find(({ set }) => !set?.isCompleted)?.setNumber : undefined;

  return (
    <View style={[styles.card, isCurrent && styles.current]}>
      <CardHead
        exercise={exercise}
        isCurrent={isCurrent}
        isOpen={isOpen}
        onToggle={() => setIsOpen(!isOpen)}
        onChangeSetCount={isCoach ? (step) => actions.changeSetCount(key, step) : undefined}
      />
      {!isCoach && (
        <View style={styles.inset}>
          <ProgressBar value={doneCount / Math.max(1, sets)} label={`${displayName} done`} height={2} />
        </View>
      )}
      {isOpen && (
        <View style={styles.body}>
          {isCoach ? (
            <View style={styles.columns}>
              <AppText type="small" color="muted" style={styles.number}>
                #
              </AppText>
              <AppText type="small" color="muted">
                {isTimed(exercise) ? 'Seconds' : 'Reps'} · Weight
              </AppText>
            </View>
          ) : (
            <AppText type="small" color="soft" style={styles.columns}>
              {plannedText(exercise)}
            </AppText>
          )}
          {rows.map((row) =>
            isCoach ? (
              <SetRow
                key={row.setNumber}
                {...row}
                targetWeight={weightKg || lastWeight(exercise)}
                exerciseName={displayName}
                isCurrent={row.setNumber === next}
                isOnRaised={isCurrent}
                onComplete={(done) => actions.logSet(key, row.setNumber, done)}
                onUndo={() => actions.logSet(key, row.setNumber, null)}
              />
            ) : (
              <FollowedSet key={row.setNumber} {...row} />
            ),
          )}
          {rest && doneCount < sets && (
            <View style={styles.rest}>
              <WorkoutRestTimer
                {...rest}
                onExtend={isCoach ? () => actions.extendRest(key) : undefined}
                onSkip={() => actions.endRest(key)}
                onFinish={() => actions.endRest(key)}
              />
            </View>
          )}
          {isCoach && <LoggedBy exercise={exercise} />}
          {isCoach && <RefusedEdits sessionId={sessionId} exerciseIds={[exercise.id, exercise.addedAs]} />}
        </View>
      )}
      <CompletedEdge isCompleted={exercise.isCompleted} />
    </View>
  );
});

/** Where nothing is planned, the next set is likely to be as heavy as the last one that was done. */
const lastWeight = (exercise: SessionExercise): number => {
  const done = completedSets(exercise);
  // The highest number counts, not the latest time: set 1 with 40 kg and set 3 with 50 kg give 50,
  // in whatever order they are. Without a completed set this is -Infinity, which matches nothing,
  // so the result is 0.
  const last = Math.max(...done.map(({ setNumber }) => setNumber));
  return done.find(({ setNumber }) => setNumber === last)?.weightKgActual ?? 0;
};

function LoggedBy({ exercise }: { exercise: SessionExercise }) {
  const names = completedSets(exercise)
    .filter((set) => set.loggedByUsername)
    .map((set) => `Set ${set.setNumber} @${set.loggedByUsername}`);
  if (names.length === 0) return null;
  return (
    <AppText type="caption" color="muted" style={styles.loggedBy}>
      {names.join('  ·  ')}
    </AppText>
  );
}

const styles = StyleSheet.create({
  card: surface.card,
  current: surface.raised,
  inset: { paddingHorizontal: space.l, paddingBottom: space.s },
  body: { gap: 2, paddingHorizontal: space.s, paddingBottom: space.m },
  columns: { flexDirection: 'row', paddingHorizontal: space.s, paddingBottom: space.xs },
  number: { width: 29 },
  rest: { marginHorizontal: space.s, marginTop: space.s, borderTopWidth: 1, borderTopColor: color.outline },
  loggedBy: { paddingHorizontal: space.s, paddingTop: space.xs },
});
