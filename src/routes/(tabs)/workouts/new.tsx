export { NewWorkout as default } from '@/workouts/picking/screens/NewWorkout';
