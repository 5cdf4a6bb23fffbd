export { WorkoutPlayer as default } from '@/workouts/player/screens/WorkoutPlayer';
