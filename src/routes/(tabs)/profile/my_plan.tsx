export { MyPlanScreen as default } from '@/coaching/screens/MyPlanScreen';
