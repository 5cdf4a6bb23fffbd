import {
  defaultLayout,
  isFixedKey,
  moveInLayout,
  type NavKey,
  type NavTabKey,
  normalizeLayout,
  tabsFromLayout,
  toggleInLayout,
  validTabs,
} from './layout';

/** "feed home" for ['feed', 'home']. */
const keys = <Key extends string>(text: string) => text.split(' ').filter(Boolean) as Key[];
const text = (list: readonly string[] | null) => list && list.join(' ');

it.each<[unknown, string | null]>([
  [['feed', 'feed', 'running'], 'feed running'],
  [['home', 'feed', 7, null], 'feed'],
  [['feed', 'running', 'progress', 'workouts'], 'feed running progress workouts'],
  [['feed', 'running', 'progress', 'workouts', 'notes'], null],
  [[], null],
  [['home'], null],
  ['feed', null],
  [undefined, null],
])('validTabs of %j', (value, expected) => {
  expect(text(validTabs(value))).toBe(expected);
});

it.each([
  ['running feed', 'home running feed messages profile'],
  ['feed workouts', 'feed home workouts messages profile'],
  ['feed', 'feed home messages profile'],
])('defaultLayout of "%s"', (tabs, expected) => {
  expect(text(defaultLayout(keys<NavTabKey>(tabs)))).toBe(expected);
});

it.each([
  [keys('profile settings feed feed nutrition'), 'feed running', 'home profile feed running messages'],
  [keys('messages feed home profile'), 'feed', 'messages feed home profile'],
  ['feed', 'feed', 'home feed messages profile'],
  [[], 'notes feed', 'home notes feed messages profile'],
])('normalizeLayout of %j for "%s"', (layout, tabs, expected) => {
  expect(text(normalizeLayout(layout, keys<NavTabKey>(tabs)))).toBe(expected);
});

it.each([
  ['feed home running progress workouts messages profile', 'explore', null],
  ['feed home running messages profile', 'explore', 'feed home running explore messages profile'],
  ['home profile feed messages', 'explore', 'home explore profile feed messages'],
  ['feed home running messages profile', 'feed', 'home running messages profile'],
  ['home feed messages profile', 'feed', null],
])('toggling in "%s": %s', (layout, key, expected) => {
  expect(text(toggleInLayout(keys<NavKey>(layout), key as NavTabKey, () => true))).toBe(expected);
});

it.each([
  ['home feed running nutrition messages profile', 'notes', 'home feed running nutrition notes messages profile'],
  [
    'home feed running nutrition progress messages profile',
    'notes',
    'home feed running progress notes messages profile',
  ],
  ['home feed nutrition messages profile', 'feed', null],
] as const)('toggling in "%s" beside a hidden Nutrition: %s', (layout, key, expected) => {
  expect(text(toggleInLayout(keys<NavKey>(layout), key, (other) => other !== 'nutrition'))).toBe(expected);
});

it.each([
  ['home feed messages profile', 'feed', -1, 'feed home messages profile'],
  ['home nutrition feed messages profile', 'feed', -1, 'feed nutrition home messages profile'],
  ['home feed nutrition messages profile', 'feed', 1, 'home messages nutrition feed profile'],
  ['home feed messages profile', 'home', -1, null],
  ['home feed messages profile', 'profile', 1, null],
  ['home feed messages profile', 'notes', 1, null],
  ['home nutrition messages profile', 'nutrition', 1, null],
] as const)('moving in "%s" past a hidden Nutrition: %s by %i', (layout, key, step, expected) => {
  const isShown = (other: NavKey) => other !== 'nutrition';
  expect(text(moveInLayout(keys<NavKey>(layout), key, step, isShown))).toBe(expected);
});

it('finds the chosen sections of a bar in its order', () => {
  expect(text(tabsFromLayout(keys<NavKey>('running home feed messages profile')))).toBe('running feed');
  expect(isFixedKey('feed')).toBe(false);
});
