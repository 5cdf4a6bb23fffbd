import type { QuickWorkout } from '../quickWorkouts';

export function QuickWorkoutShowcase(_: { onPick(workout: QuickWorkout): void }) {
  return null;
}
