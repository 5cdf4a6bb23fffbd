export { AddExercisesToWorkout as default } from '@/workouts/editing/screens/AddExercisesToWorkout';
