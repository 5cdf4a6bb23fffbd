export { NutritionScreen as default } from '@/nutrition/diary/screens/NutritionScreen';
