/*
 * Checks how the audio cue settings survive a restart: defaults fill the gaps, early changes win
 * over a slow read, and broken data falls back to the defaults. Each test puts text into the fake
 * storage first and then calls `start`, which loads a fresh store over a copy of it.
 */
import { storedItems } from '@/native/keyValue/fake';

const KEY = 'audioCues.v1';

/** As after a start of the app. */
async function start() {
  // Resetting the modules also gives a new, separate fake storage, so the items must be copied
  // across before the store is used.
  jest.resetModules();
  const { storedItems: stored } = await import('@/native/keyValue/fake');
  storedItems.forEach((value, key) => stored.set(key, value));
  const { useAudioCuesStore } = await import('./store');
  return { stored, settings: () => useAudioCuesStore.getState() };
}

it('fills up what is stored, and stores all of it with the next change', async () => {
  storedItems.set(KEY, '{"splits":false}');
  const { stored, settings } = await start();
  await settings().load();
  expect(settings()).toMatchObject({ splits: false, events: true, countdownS: 3, loaded: true });
  settings().set({ volume: 'quiet' });
  expect(stored.get(KEY)).toBe(
    '{"events":true,"splits":false,"paceAlerts":true,"feedbackKm":1,"volume":"quiet","countdownS":3,"autoPause":false}',
  );
});

it('keeps what is changed while the device is still reading', async () => {
  storedItems.set(KEY, '{"countdownS":10,"volume":"normal"}');
  const { settings } = await start();
  // Deliberately not awaited, so that the change below lands while the read is pending.
  const reading = settings().load();
  settings().set({ volume: 'quiet' });
  await reading;
  expect(settings()).toMatchObject({ countdownS: 10, volume: 'quiet' });
});

it('talks as usual when what is stored can’t be read', async () => {
  storedItems.set(KEY, '{"splits":');
  const { settings } = await start();
  await settings().load();
  expect(settings()).toMatchObject({ splits: true, loaded: true });
});
