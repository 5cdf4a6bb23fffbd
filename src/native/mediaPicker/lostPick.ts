/*
 * Remembers in storage which place opened the picker, so that a restarted app can hand a pending
 * result to that place alone.
 */
import { getPendingResultAsync } from 'expo-image-picker';

import { keyValue } from '@/native/keyValue';

import { toMedia } from './toMedia';
import type { PickFor, TakeLostPick } from './types';

/** Has the place for which the picker was opened last, until it has answered. */
const OPENED_FOR = 'mediaPicker.openedFor';

export const pickFor: PickFor = async (place, pick) => {
  await keyValue.setItem(OPENED_FOR, place).catch(() => {});
  try {
    // The `await` keeps the mark until the pick settles. If the process dies before that,
    // `finally` doesn't run and `takeLostPick` finds the mark.
    return await pick();
  } finally {
    keyValue.removeItem(OPENED_FOR).catch(() => {});
  }
};

export const takeLostPick: TakeLostPick = async (place) => {
  if ((await keyValue.getItem(OPENED_FOR)) !== place) return [];
  const found = await getPendingResultAsync();
  if (!found || !('assets' in found) || !found.assets) return [];
  await keyValue.removeItem(OPENED_FOR);
  return found.assets.map(toMedia);
};
