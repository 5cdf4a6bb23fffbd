/*
 * Checks the sync line for each state that decides its wording, then the time added after a sync.
 */
import { syncDescription } from './healthTexts';

const on = { enabled: true, syncing: false, pendingConnect: false, lastSyncAt: null, lastResult: null };

test.each([
  [{ ...on, enabled: false, pendingConnect: true }, 'Waiting for Health Connect…'],
  [{ ...on, syncing: true }, 'Syncing…'],
  [on, 'Connected'],
  [{ ...on, lastResult: 'Already up to date' }, 'Already up to date'],
  [{ ...on, enabled: false, lastResult: 'Permission not granted' }, 'Permission not granted'],
  [{ ...on, enabled: false, lastResult: 'Already up to date' }, /^Import watch runs/],
])('says how the sync stands (%#)', (state, text) => {
  // Plain strings must be equal to the whole text, patterns need only match a part of it.
  expect(syncDescription(state)).toEqual(typeof text === 'string' ? text : expect.stringMatching(text));
});

test('tells when the last sync was', () => {
  // Built from local clock parts, so 9:05 holds in any time zone.
  expect(syncDescription({ ...on, lastSyncAt: new Date(2027, 0, 1, 9, 5).toISOString() })).toMatch(
    /^Connected · last sync 9:05 AM/,
  );
});
