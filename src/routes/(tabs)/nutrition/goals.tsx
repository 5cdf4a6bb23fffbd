export { GoalsScreen as default } from '@/nutrition/goals/screens/GoalsScreen';
