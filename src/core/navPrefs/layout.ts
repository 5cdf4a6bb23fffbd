/** The sections that a user may give a button in the tab bar: at least one, at most `MOST_TABS`. */
export const NAV_TAB_OPTIONS = [
  { key: 'feed', label: 'Feed', icon: 'play-box-outline' },
  { key: 'running', label: 'Running', icon: 'run' },
  { key: 'progress', label: 'Progress', icon: 'chart-line' },
  { key: 'workouts', label: 'Strength', icon: 'dumbbell' },
  { key: 'explore', label: 'Explore', icon: 'magnify' },
  { key: 'nutrition', label: 'Nutrition', icon: 'food-apple' },
  { key: 'notes', label: 'Notes', icon: 'note-text-outline' },
] as const;

/** The entries that are always in the bar; only their place is the user's choice. */
export const FIXED_NAV_ITEMS = [
  { key: 'home', label: 'Home', icon: 'home' },
  { key: 'messages', label: 'Messages', icon: 'message-text-outline' },
  { key: 'profile', label: 'Profile', icon: 'account' },
] as const;

export type NavTabKey = (typeof NAV_TAB_OPTIONS)[number]['key'];
export type FixedNavKey = (typeof FIXED_NAV_ITEMS)[number]['key'];
export type NavKey = NavTabKey | FixedNavKey;

export const DEFAULT_TABS: readonly NavTabKey[] = ['feed', 'running', 'progress', 'workouts'];
const MOST_TABS = 4;

export const isPrefKey = (key: unknown): key is NavTabKey => NAV_TAB_OPTIONS.some((option) => option.key === key);

export const isFixedKey = (key: unknown): key is FixedNavKey => FIXED_NAV_ITEMS.some((item) => item.key === key);

/** The known, distinct keys of a stored or received list; null when they are no choice that the bar can show. */
export function validTabs(value: unknown): NavTabKey[] | null {
  if (!Array.isArray(value)) return null;
  const tabs = [...new Set(value.filter(isPrefKey))];
  return tabs.length >= 1 && tabs.length <= MOST_TABS ? tabs : null;
}

/** The bar for tabs whose places nobody chose. */
export function defaultLayout(tabs: readonly NavTabKey[]): NavKey[] {
  if (tabs[0] === 'feed') return ['feed', 'home', ...tabs.slice(1), 'messages', 'profile'];
  return ['home', ...tabs, 'messages', 'profile'];
}

/** Makes a stored or received layout whole: every fixed entry and every tab once, and nothing else. */
export function normalizeLayout(value: unknown, tabs: readonly NavTabKey[]): NavKey[] {
  const wanted = (key: unknown): key is NavKey => isFixedKey(key) || (isPrefKey(key) && tabs.includes(key));
  const kept = new Set<NavKey>(Array.isArray(value) ? value.filter(wanted) : []);
  const layout = new Set<NavKey>(kept.has('home') ? kept : ['home', ...kept]);
  for (const key of [...tabs, 'messages', 'profile'] as const) layout.add(key);
  return [...layout];
}

export const tabsFromLayout = (layout: readonly NavKey[]): NavTabKey[] => layout.filter(isPrefKey);

/**
 * The layout with a tab switched on or off; null where that would leave no tab or too many among the `shown` ones. One
 * that doesn't show gives up its place where it is needed.
 */
export function toggleInLayout(
  layout: readonly NavKey[],
  key: NavTabKey,
  isShown: (key: NavKey) => boolean,
): NavKey[] | null {
  const tabs = tabsFromLayout(layout);
  const count = tabs.filter(isShown).length;
  if (layout.includes(key)) return count > 1 ? layout.filter((other) => other !== key) : null;
  if (count >= MOST_TABS) return null;
  const kept = tabs.length < MOST_TABS ? layout : layout.filter(isShown);
  const place = kept.findIndex((other) => other === 'messages' || other === 'profile');
  const before = place < 0 ? kept.length : place;
  return [...kept.slice(0, before), key, ...kept.slice(before)];
}

/** The layout with an entry moved past its neighbour among the `shown` ones; null where it can't move. */
export function moveInLayout(
  layout: readonly NavKey[],
  key: NavKey,
  step: -1 | 1,
  isShown: (key: NavKey) => boolean,
): NavKey[] | null {
  const shown = layout.filter(isShown);
  const neighbour = shown.includes(key) ? shown[shown.indexOf(key) + step] : undefined;
  if (!neighbour) return null;
  return layout.map((other) => (other === key ? neighbour : other === neighbour ? key : other));
}
