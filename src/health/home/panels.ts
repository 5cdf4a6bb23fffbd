/** What Home can show, in the order in which it does unless somebody arranges it. */
export const DEFAULT_ORDER = [
  'readiness',
  'weekReview',
  'race',
  'league',
  'running',
  'weather',
  'nutrition',
  'consistency',
  'weight',
  'lifting',
  'predictions',
  'steps',
] as const;
export type HomePanelKey = (typeof DEFAULT_ORDER)[number];

/** What the profile says of somebody's interests. */
export interface HomeHints {
  sports: readonly string[];
  nutritionTracking: boolean;
  fitnessGoal?: string;
}

/** Which panels would say nothing to somebody like that. */
export function recommendedHidden({ sports, nutritionTracking, fitnessGoal = '' }: HomeHints): HomePanelKey[] {
  const doesNoneOf = (...wanted: string[]) => sports.length > 0 && !wanted.some((sport) => sports.includes(sport));
  const watchesWeight = nutritionTracking && ['lose_fat', 'build_muscle'].includes(fitnessGoal);
  const hidden: HomePanelKey[] = ['predictions', 'steps'];
  if (doesNoneOf('running', 'mixed')) hidden.push('race', 'running', 'weather', 'weekReview');
  if (doesNoneOf('weightlifting', 'mixed', 'team_sports')) hidden.push('lifting');
  if (!nutritionTracking) hidden.push('nutrition', 'consistency');
  if (!watchesWeight) hidden.push('weight');
  return hidden;
}
