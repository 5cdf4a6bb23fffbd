export { RecipeEditorScreen as default } from '@/nutrition/recipes/screens/RecipeEditorScreen';
