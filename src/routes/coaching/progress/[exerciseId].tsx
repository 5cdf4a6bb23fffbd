export { ProgressChart as default } from '@/coaching/progress/screens/ProgressChart';
