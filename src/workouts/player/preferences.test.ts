/*
 * Checks that stored preferences reach a new player, except where a tap came first.
 */
import { storedItems } from '@/native/keyValue/fake';
import { startOver } from '@/testing/startOver';

import { loadPlayerPrefs, toggleMute } from './preferences';
import { createPlayer } from './state';

beforeEach(() => startOver());

it('takes over how the last player was left, but for what is tapped before the device has answered', async () => {
  storedItems.set('videoMuted', 'false').set('workoutPlayerFieldsCollapsed', 'true');
  const player = createPlayer('7');
  const loading = loadPlayerPrefs(player);
  // Loading has begun but not ended: the tap mutes, and the stored "false" must not undo that.
  toggleMute(player);
  await loading;
  expect(player.getState()).toMatchObject({ isMuted: true, areFieldsCollapsed: true });
});
