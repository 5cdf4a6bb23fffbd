export { AddExerciseScreen as default } from '@/workouts/editing/screens/AddExerciseScreen';
