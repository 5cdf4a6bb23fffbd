export { WellnessScreen as default } from '@/health/readiness/screens/WellnessScreen';
