export { CoachingScreen as default } from '@/coaching/screens/CoachingScreen';
