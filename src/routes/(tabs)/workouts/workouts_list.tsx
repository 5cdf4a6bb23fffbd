export { WorkoutsListScreen as default } from '@/workouts/screens/WorkoutsListScreen';
