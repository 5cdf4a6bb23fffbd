import { FIXED_NAV_ITEMS, isFixedKey, NAV_TAB_OPTIONS, type NavKey, type NavTabKey } from '@/core/navPrefs/layout';

/** The screen of the tabs group that each entry opens. */
export const SCREENS: Record<NavKey, string> = {
  home: 'home',
  messages: 'messages-tab',
  profile: 'profile/index',
  feed: 'workouts/live_feed',
  workouts: 'workouts/index',
  explore: 'explore',
  nutrition: 'nutrition/index',
  running: 'running',
  progress: 'progress',
  notes: 'notes/index',
};

/** Screens that the profile leads to, although they lie elsewhere. */
const OF_PROFILE = ['settings/cache', 'feedback'];

/** The screen of the section that a screen of the tabs group belongs to. */
export function sectionOf(screen: string): string {
  if (Object.values(SCREENS).includes(screen)) return screen;
  if (screen === 'workouts/live_feed_tab') return SCREENS.feed;
  return OF_PROFILE.includes(screen) ? SCREENS.profile : `${screen.split('/')[0]}/index`;
}

const ENTRIES = [...FIXED_NAV_ITEMS, ...NAV_TAB_OPTIONS].map((item) => ({ ...item, screen: SCREENS[item.key] }));
export type BarEntry = (typeof ENTRIES)[number];

interface BarChoice {
  tabs: readonly NavTabKey[];
  layout: readonly NavKey[];
  nutritionTracking: boolean;
}

/** What stands left and right of the Create button, in the user's order. The odd one stands left. */
export function barEntries({ tabs, layout, nutritionTracking }: BarChoice): { left: BarEntry[]; right: BarEntry[] } {
  const isShown = (key: NavKey) =>
    isFixedKey(key) || (tabs.includes(key) && (key !== 'nutrition' || nutritionTracking));
  const shown = layout.filter(isShown).flatMap((key) => ENTRIES.filter((entry) => entry.key === key));
  const half = Math.ceil(shown.length / 2);
  return { left: shown.slice(0, half), right: shown.slice(half) };
}
