export { AddExerciseScreen as default } from '@/workouts/picking/screens/AddExerciseScreen';
