/** A meal, and the grams of what is in it by the names of the food database. */
export interface Dish {
  /**
   * Becomes the name of the meal in the diary and of the saved meal in the vault.
   */
  name: string;
  /**
   * Each key has to be spelled exactly as in the everyday foods, or `per100g` throws. The number
   * of keys matters too: a dish with a single food counts as weighed, so `eat` rounds it to 5 g
   * and writes the grams into the notes.
   */
  grams: Record<string, number>;
}

/**
 * Both Ana and Ben have this for breakfast today, and the seed's test looks for the name.
 */
export const OATS: Dish = {
  name: 'Oats with skyr and blueberries',
  grams: { 'Rolled oats': 67, 'Greek yogurt, nonfat': 190, Blueberries: 65, Almonds: 14 },
};
/**
 * Ana's lunch today, which the test expects by name as well.
 */
export const CHICKEN: Dish = {
  name: 'Chicken, rice and greens',
  grams: {
    'Chicken breast, roasted': 176,
    'White rice, cooked': 237,
    Broccoli: 110,
    'Green beans': 60,
    'Olive oil': 16,
  },
};

/**
 * The diary draws from this list by position, and the vault takes the fifth dish for its saved
 * meals. Another order changes both.
 */
export const BREAKFASTS: Dish[] = [
  OATS,
  { name: 'Yogurt with granola and raspberries', grams: { 'Greek yogurt': 200, Granola: 45, Raspberries: 80 } },
  { name: 'Rye bread with eggs and avocado', grams: { 'Rye bread': 90, 'Egg, boiled': 100, Avocado: 50 } },
  {
    name: 'Porridge with banana and peanut butter',
    grams: { 'Rolled oats': 55, 'Milk, 2% fat': 220, Banana: 118, 'Peanut butter': 16 },
  },
  { name: 'Scrambled eggs on toast', grams: { 'Eggs, scrambled': 130, 'White bread': 60, Butter: 7, Orange: 130 } },
];

/**
 * The vault picks from here by position: the second for the office lunch, the third as a saved
 * meal. Put new dishes at the end to keep those two.
 */
export const LUNCHES: Dish[] = [
  CHICKEN,
  {
    name: 'Lentil soup with rye bread',
    grams: { 'Lentils, cooked': 300, Carrot: 80, Onion: 40, 'Olive oil': 10, 'Rye bread': 60 },
  },
  {
    name: 'Tuna wraps and an apple',
    grams: { 'Corn tortilla': 100, 'Tuna, canned in water': 130, Lettuce: 40, Mayonnaise: 20, Tomato: 60, Apple: 182 },
  },
  {
    name: 'Couscous with chickpeas and feta',
    grams: { 'Couscous, cooked': 230, 'Chickpeas, cooked': 120, Feta: 45, Cucumber: 80, 'Olive oil': 8 },
  },
  {
    name: 'Salmon bowl',
    grams: { 'Salmon, cooked': 130, 'White rice, cooked': 200, Cucumber: 80, Avocado: 50 },
  },
];

/**
 * Each planned day ends with one of these. The diary scales them by 0.7 to 1.7, so 260 g of pasta
 * may become 182 to 442 g.
 */
export const DINNERS: Dish[] = [
  {
    name: 'Pasta with tomato and mozzarella',
    grams: { 'Pasta, cooked': 260, Tomato: 200, Mozzarella: 60, 'Olive oil': 10 },
  },
  {
    name: 'Tofu stir-fry with rice',
    grams: { 'Tofu, firm': 180, 'White rice, cooked': 200, 'Red pepper': 100, Broccoli: 100, 'Olive oil': 10 },
  },
  {
    name: 'Cod, potatoes and spinach',
    grams: { 'Cod, cooked': 200, 'Potato, baked': 300, Spinach: 120, Butter: 15 },
  },
  {
    name: 'Chili with beans and rice',
    grams: { 'Beef mince, 10% fat, cooked': 130, 'Kidney beans, canned': 120, 'White rice, cooked': 180, Salsa: 80 },
  },
  {
    name: 'Turkey with sweet potato',
    grams: { 'Turkey breast, roasted': 170, 'Sweet potato, baked': 280, 'Green beans': 120, 'Olive oil': 12 },
  },
  { name: 'Pizza and salad', grams: { 'Cheese pizza': 280, Lettuce: 60, 'Olive oil': 6 } },
  {
    name: 'Mushroom omelette with bread',
    grams: { 'Egg, raw': 150, Mushrooms: 100, Feta: 35, 'Rye bread': 80, 'Olive oil': 6 },
  },
];

/** Single foods, which people weigh. */
export const SNACKS: Dish[] = [
  { name: 'Greek yogurt', grams: { 'Greek yogurt': 150 } },
  { name: 'Almonds', grams: { Almonds: 30 } },
  { name: 'Apple', grams: { Apple: 180 } },
  { name: 'Dark chocolate, 70%', grams: { 'Dark chocolate, 70%': 25 } },
  { name: 'Cottage cheese', grams: { 'Cottage cheese': 200 } },
  { name: 'Whey protein powder', grams: { 'Whey protein powder': 30 } },
];

/**
 * Eaten before a run. As a single food it is weighed: 120 g at a factor of 1.3 is 156 g, noted as
 * 155g.
 */
export const BANANA: Dish = { name: 'Banana', grams: { Banana: 120 } };

/**
 * Ana's brunch takes 0.6 of it, which is 108 g of pancakes, 36 g of blueberries and 9 g of honey.
 */
export const PANCAKES: Dish = { name: 'Pancakes on Sunday', grams: { Pancakes: 180, Blueberries: 60, Honey: 15 } };
