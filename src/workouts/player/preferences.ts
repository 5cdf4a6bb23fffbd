/*
 * Keeps two of the player's switches, mute and collapsed fields, on the device as the texts "true"
 * and "false". Loading copies them into the player's state, and a toggle changes the state first
 * and then writes. Failures are only logged, so the player goes on with what it has.
 */
import { VIDEO_MUTED_KEY } from '@/exercises/film/useVideoMuted';
import { keyValue } from '@/native/keyValue';

import type { Player, PlayerState } from './state';

/**
 * The toggles below pick their entry by its position, so the order matters.
 */
const stored = [
  { name: 'isMuted', key: VIDEO_MUTED_KEY, failure: 'Failed to save mute state' },
  {
    name: 'areFieldsCollapsed',
    key: 'workoutPlayerFieldsCollapsed',
    failure: 'Failed to save workout player fields state',
  },
] as const satisfies { name: keyof PlayerState; key: string; failure: string }[];

/** Takes over how the viewer left the last player. */
export async function loadPlayerPrefs(player: Player): Promise<void> {
  const atFirst = player.getState();
  try {
    // One after the other: if reading one fails, those after it keep their values.
    for (const { name, key } of stored) {
      const value = await keyValue.getItem(key);
      // The viewer may have tapped before the device answered.
      if (value !== null && player.getState()[name] === atFirst[name])
        player.getState().set({ [name]: value === 'true' });
    }
  } catch (error) {
    console.warn('Failed to load workout player prefs', error);
  }
}

function toggle(player: Player, { name, key, failure }: (typeof stored)[number]): void {
  // The screen changes without waiting for the device, and keeps the new value even if it can't be
  // stored.
  const value = !player.getState()[name];
  player.getState().set({ [name]: value });
  keyValue.setItem(key, String(value)).catch((error: unknown) => console.warn(failure, error));
}

export const toggleMute = (player: Player): void => toggle(player, stored[0]);
export const toggleFieldsCollapsed = (player: Player): void => toggle(player, stored[1]);
