export { SingleExercisePlayer as default } from '@/exercisePlayer/screens/SingleExercisePlayer';
