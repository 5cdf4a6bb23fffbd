export { ProgressExerciseList as default } from '@/coaching/progress/screens/ProgressExerciseList';
