export { CoachSetupScreen as default } from '@/nutrition/coach/screens/CoachSetupScreen';
