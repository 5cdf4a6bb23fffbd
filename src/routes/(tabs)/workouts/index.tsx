export { MyExercisesScreen as default } from '@/exercises/screens/MyExercisesScreen';
