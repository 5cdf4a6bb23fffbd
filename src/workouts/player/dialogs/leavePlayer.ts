import { router } from 'expo-router';

import { goBack } from '@/shell/navigation';

import { leaveTitle } from '../drafts/titles';
import type { Player } from '../state';

const leaving = new WeakSet<Player>();

/** Leaves the player, unless a title that is being edited has to be settled first. */
export async function leavePlayer(player: Player): Promise<void> {
  // A second tap would leave the screen below as well.
  if (leaving.has(player)) return;
  leaving.add(player);
  const { username } = player.getState();
  try {
    if (username !== null) {
      // Mostly this profile lies right below the player.
      router.dismissTo({ pathname: '/users/[username]', params: { username } });
    } else if (!(await leaveTitle(player))) {
      leaving.delete(player);
    } else {
      goBack('/workouts');
    }
  } catch (error) {
    console.warn('Back navigation failed', error);
    router.replace('/');
  }
}
