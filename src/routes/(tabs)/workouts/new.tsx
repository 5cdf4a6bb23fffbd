export { NewWorkout as default } from '@/workouts/editing/screens/NewWorkout';
