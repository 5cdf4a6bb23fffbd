export { FoodSearchScreen as default } from '@/nutrition/search/screens/FoodSearchScreen';
