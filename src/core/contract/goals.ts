/** What people train for. */
export const FITNESS_GOALS = [
  'build_muscle',
  'lose_fat',
  'improve_endurance',
  'run_race',
  'increase_speed',
  'maintain',
  'general_fitness',
] as const;
export type FitnessGoal = (typeof FITNESS_GOALS)[number];

/** What the calorie coach aims at. */
export const WEIGHT_GOALS = ['lose', 'maintain', 'gain'] as const;
export type WeightGoal = (typeof WEIGHT_GOALS)[number];

/** Where somebody stands on the way to the weight that they want. */
export const STANDINGS = ['arrived', 'ahead', 'on_pace', 'behind', 'unknown'] as const;
export type Standing = (typeof STANDINGS)[number];

/** What a running plan leads to. */
export const RUN_GOALS = ['race', 'fitness', 'beginner'] as const;
export type RunGoal = (typeof RUN_GOALS)[number];
