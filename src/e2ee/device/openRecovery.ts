import { keyValue } from '@/native/keyValue';

import { keyFor, RECOVERY_UNLOCKED } from './storageKeys';

/** Whether the user's recovery vault was open here when it was last looked at. Needs none of the cryptography. */
export const hasOpenMessageRecovery = async (userId: number): Promise<boolean> =>
  (await keyValue.getItem(keyFor(RECOVERY_UNLOCKED, userId))) !== null;
