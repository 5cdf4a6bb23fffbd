export { CoachingPlanScreen as default } from '@/coaching/screens/CoachingPlanScreen';
