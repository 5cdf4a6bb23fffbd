export { SingleExercisePlayer as default } from '@/exercises/player/screens/SingleExercisePlayer';
