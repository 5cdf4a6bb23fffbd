/**
 * Checks how settings are read from the device, and what happens when reading and changing
 * overlap. Each test gets a fresh store and a fresh fake device, so the defaults apply again. The
 * device's text has to be in place before `load`, which reads it once and then returns early.
 */
const KEY = 'app_settings_v1';
let device: typeof import('@/native/keyValue/fake');
let useSettingsStore: typeof import('./store').useSettingsStore;
const stored = () => JSON.parse(device.storedItems.get(KEY) ?? 'null') as unknown;
const settings = () => useSettingsStore.getState();

// The app starts anew with each test: it remembers what was set since.
beforeEach(async () => {
  jest.resetModules();
  device = await import('@/native/keyValue/fake');
  ({ useSettingsStore } = await import('./store'));
});

// A stored null gives way to the default through `??`, a text in place of the list becomes an
// empty list, and text that can't be parsed leaves the initial state. `loaded` turns true in each
// case, so nobody waits for settings that can't come.
it.each([
  [undefined, true, []],
  ['{"swipeTabsEnabled":false}', false, []],
  ['{"swipeTabsEnabled":null,"feedHiddenKinds":"run"}', true, []],
  ['{"feedHiddenKinds":["run","text"]}', true, ['run', 'text']],
  ['not json', true, []],
])('loads %s', async (text, swipeTabsEnabled, feedHiddenKinds) => {
  if (text) device.storedItems.set(KEY, text);
  await settings().load();
  expect(settings()).toMatchObject({ swipeTabsEnabled, feedHiddenKinds, loaded: true });
});

it('starts with the usual settings where none can be read', async () => {
  device.keyValueFailure.onRead = new Error('storage is broken');
  await settings().load();
  expect(settings()).toMatchObject({ swipeTabsEnabled: true, loaded: true });
});

it('keeps quick changes, all of them, beside what others stored', async () => {
  device.storedItems.set(KEY, '{"swipeTabsEnabled":true,"other":1}');
  const loading = settings().load();
  void settings().setSwipeTabsEnabled(false);
  void settings().setFeedHiddenKinds(['run']);
  expect(settings()).toMatchObject({ swipeTabsEnabled: false, feedHiddenKinds: ['run'] });
  // All three setters run before `load` has its answer, so it must lay `changed` over the stored
  // `true`. The writes take turns, so waiting for the last covers the two before it.
  await settings().setFeedHiddenKinds(['run', 'text']);
  await loading;
  expect(stored()).toEqual({ swipeTabsEnabled: false, feedHiddenKinds: ['run', 'text'], other: 1 });
  expect(settings()).toMatchObject({ swipeTabsEnabled: false, feedHiddenKinds: ['run', 'text'] });
});
