export { RemoveExercisesFromWorkout as default } from '@/workouts/editing/screens/RemoveExercisesFromWorkout';
