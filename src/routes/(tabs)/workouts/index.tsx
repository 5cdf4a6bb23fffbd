export { WorkoutsScreen as default } from '@/workouts/screens/WorkoutsScreen';
