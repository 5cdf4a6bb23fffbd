import { readSealedRecoveryLocal } from '../device/sealing';
import { RECOVERY_UNLOCKED } from '../device/storageKeys';
import type { MessageE2eeState, UnlockedRecoveryVault } from './types';

/** The user's recovery vault as this device has unlocked it, or null. */
export async function unlockedRecoveryVault(state: MessageE2eeState): Promise<UnlockedRecoveryVault | null> {
  // Another tab may have unlocked it since.
  if (!state.recoveryUnlocked) {
    const kept = await readSealedRecoveryLocal<UnlockedRecoveryVault>(state, RECOVERY_UNLOCKED, 'unlocked');
    // An unlock may have been faster.
    state.recoveryUnlocked ??= kept;
  }
  return state.recoveryUnlocked;
}
