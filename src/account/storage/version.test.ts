/*
 * Checks the version figures against a bare build with nearly everything missing, changing one or
 * two update fields at a time. The rows are turned into an object, so labels and values count but
 * not their order.
 */
import type { BuildConfig, Updates } from '@/native/updates/types';

import { versionRows } from './version';

const build: BuildConfig = {
  appVersion: '1.4.0',
  versionCode: 0,
  runtimeVersion: { policy: 'appVersion' },
  channel: null,
};
/**
 * 'yesterday' is no date that can be read, so the row for the creation time must stay away.
 */
const updates: Updates = {
  isEnabled: true,
  isEmbeddedLaunch: true,
  updateId: null,
  createdAt: 'yesterday',
  channel: null,
  runtimeVersion: null,
};
const rows = (changes: Partial<Updates>) => Object.fromEntries(versionRows(build, { ...updates, ...changes }));

test('leaves out what a build does not have', () => {
  expect(rows({})).toEqual({
    'App version': '1.4.0',
    'Runtime version': 'appVersion',
    'OTA update': 'Embedded build',
  });
});

// Twelve characters are still shown whole; the thirteenth brings the short form with the first
// eight and the last four.
test.each<[Partial<Updates>, string]>([
  [{ updateId: '123456789012' }, '123456789012'],
  [{ updateId: '1234567890123' }, '12345678…0123'],
  [{ isEmbeddedLaunch: false }, 'Unavailable'],
  [{ isEnabled: false }, 'Disabled'],
])('says which update runs (%j)', (changes, text) => {
  expect(rows(changes)['OTA update']).toBe(text);
});
