import type { SetValues } from '@/exercises/sets/SetFields';

import { useStore } from '../store';
import { logSet } from './logSet';
import { setCountOf } from './setRules';
import { useWorkoutLoggingStore } from './store';
import { setCountToday, trainingOf, wantedSetCount } from './todaysSets';
import { trainingDate } from './trainingDay';

/** Today's sets of an exercise, as far as they are others than those of the workout. */
export function createTodaysChanges(workoutId: string, workoutExerciseId: string) {
  const { updateExercise, loadSession } = useWorkoutLoggingStore.getState();
  const warn = (error: unknown) => console.warn("Today's sets could not be changed", error);
  return {
    /** How many sets the workout plans, and how many there are today. `isCounted`: that is known whatever it plans. */
    counts() {
      const items = useStore.getState().workoutExercisesById[workoutId] ?? [];
      const item = items.find((one) => one.workoutExerciseId === workoutExerciseId);
      const training = trainingOf(workoutId, trainingDate());
      return {
        planned: item ? setCountOf(item) : 0,
        today: item ? setCountToday(item, training) : 0,
        isTrained: training.session !== undefined,
        isCounted: wantedSetCount(training, workoutExerciseId) !== undefined,
      };
    },
    enter(setNumber: number, values: SetValues): void {
      const set = { workoutId, workoutExerciseId, setNumber, date: trainingDate(), ...values, isCompleted: false };
      logSet(set).catch(warn);
    },
    resize(setCount: number): void {
      updateExercise(workoutId, workoutExerciseId, { setCount, saveAsDefault: false }).catch(warn);
    },
    /** Takes over what the workout plans now. */
    follow(): void {
      loadSession(workoutId, { force: true }).catch(() => {});
    },
  };
}
