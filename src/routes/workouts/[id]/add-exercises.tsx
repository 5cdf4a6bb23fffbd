export { AddExercisesToWorkout as default } from '@/workouts/picking/screens/AddExercisesToWorkout';
