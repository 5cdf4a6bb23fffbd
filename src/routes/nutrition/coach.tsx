export { CoachScreen as default } from '@/nutrition/coach/screens/CoachScreen';
