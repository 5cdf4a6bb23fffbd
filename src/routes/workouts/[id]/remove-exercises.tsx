export { RemoveExercisesFromWorkout as default } from '@/workouts/picking/screens/RemoveExercisesFromWorkout';
