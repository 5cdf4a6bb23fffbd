import { DEFAULT_TABS, defaultLayout, type NavTabKey } from '@/core/navPrefs/layout';

import { barEntries, sectionOf } from './barEntries';

const all: readonly NavTabKey[] = DEFAULT_TABS;

test.each([
  [all, true, 'feed home running progress | workouts messages profile'],
  [['feed', 'nutrition'] as const, true, 'feed home nutrition | messages profile'],
  [['feed', 'nutrition'] as const, false, 'feed home | messages profile'],
  [['nutrition'] as const, false, 'home messages | profile'],
])('the tabs %j with nutrition tracking %s', (tabs, nutritionTracking, expected) => {
  const { left, right } = barEntries({ tabs, layout: defaultLayout(tabs), nutritionTracking });
  expect([...left, '|' as const, ...right].map((entry) => (entry === '|' ? entry : entry.key)).join(' ')).toBe(
    expected,
  );
});

test('the order is the layout, whatever the order of the tabs', () => {
  const { left, right } = barEntries({
    tabs: ['feed', 'explore'],
    layout: ['profile', 'explore', 'messages', 'feed', 'home'],
    nutritionTracking: true,
  });
  expect([...left, ...right].map(({ label }) => label)).toEqual(['Profile', 'Explore', 'Messages', 'Feed', 'Home']);
});

test.each([
  ['workouts/live_feed', 'workouts/live_feed'],
  ['workouts/live_feed_tab', 'workouts/live_feed'],
  ['workouts/new', 'workouts/index'],
  ['profile/appsettings', 'profile/index'],
  ['settings/cache', 'profile/index'],
  ['running', 'running'],
])('%s belongs to the section %s', (screen, section) => expect(sectionOf(screen)).toBe(section));
