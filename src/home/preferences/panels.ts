import type { IconName } from '@/shell/widgets/Icon';

interface PanelOption {
  key: string;
  label: string;
  icon: IconName;
}

/** What Home can show, in the order in which it does unless somebody arranges it. */
export const HOME_PANEL_OPTIONS = [
  { key: 'readiness', label: 'Readiness', icon: 'heart-pulse' },
  { key: 'weekReview', label: 'Week check-in', icon: 'clipboard-text-outline' },
  { key: 'race', label: 'Race countdown', icon: 'flag-checkered' },
  { key: 'league', label: 'Weekly league', icon: 'trophy-outline' },
  { key: 'running', label: 'Running this week', icon: 'run' },
  { key: 'weather', label: 'Weather', icon: 'weather-partly-cloudy' },
  { key: 'nutrition', label: 'Nutrition today', icon: 'food-apple' },
  { key: 'consistency', label: 'Streak & consistency', icon: 'fire' },
  { key: 'weight', label: 'Bodyweight & goal', icon: 'scale-bathroom' },
  { key: 'lifting', label: 'Lifting', icon: 'dumbbell' },
  { key: 'predictions', label: 'Race predictions', icon: 'timer-outline' },
  { key: 'steps', label: 'Steps', icon: 'shoe-print' },
] as const satisfies readonly PanelOption[];

export type HomePanelKey = (typeof HOME_PANEL_OPTIONS)[number]['key'];

export const DEFAULT_ORDER: readonly HomePanelKey[] = HOME_PANEL_OPTIONS.map(({ key }) => key);

export const optionOf = (key: HomePanelKey) => HOME_PANEL_OPTIONS.find((option) => option.key === key)!;

export interface HomePanelPrefs {
  /** All of them, also those that don't show. */
  order: readonly HomePanelKey[];
  hidden: readonly HomePanelKey[];
}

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

/** A stored choice may be older than some panels, or name one that is gone. */
export function completeChoice(stored: object): HomePanelPrefs {
  const { order, hidden } = stored as Record<string, unknown>;
  const known = (keys: unknown) => {
    const stated = new Set<unknown>(Array.isArray(keys) ? keys : []);
    return [...stated].filter((key): key is HomePanelKey => DEFAULT_ORDER.some((panel) => panel === key));
  };
  const chosen = known(order);
  const [first, ...others] = DEFAULT_ORDER;
  const missing = (keys: readonly HomePanelKey[]) => keys.filter((key) => !chosen.includes(key));
  return { order: [...missing([first!]), ...chosen, ...missing(others)], hidden: known(hidden) };
}

/** Those that this person can have at all, hidden or not. */
export const panelsFor = (order: readonly HomePanelKey[], nutritionTracking: boolean): HomePanelKey[] =>
  order.filter((key) => nutritionTracking || (key !== 'nutrition' && key !== 'consistency'));

/** Moves a panel past so many of the `listed` ones, upwards below 0. The others keep their places. */
export function movePanel(
  order: readonly HomePanelKey[],
  listed: readonly HomePanelKey[],
  key: HomePanelKey,
  places: number,
): readonly HomePanelKey[] {
  const from = listed.indexOf(key);
  const to = Math.min(listed.length - 1, Math.max(0, from + places));
  if (from < 0 || to === from) return order;
  const moved = listed.filter((other) => other !== key);
  moved.splice(to, 0, key);
  return order.map((other) => (listed.includes(other) ? moved.shift()! : other));
}
