import { alone } from '@/core/alone';
import { assertCurrentMessageState } from '../runtime/current';
import { stateFor } from '../runtime/prepare';
import type { MessageE2eeState } from '../runtime/types';

/**
 * Work with a user's recovery vault, one at a time over all tabs: a check that began before a rotation would otherwise take
 * the new vault for a forged one, or put the former one back.
 */
export async function inVault<Result>(
  userId: number,
  work: (state: MessageE2eeState) => Promise<Result>,
): Promise<Result> {
  const state = await stateFor(userId);
  return alone(`recovery:${userId}`, async () => {
    assertCurrentMessageState(state);
    // Another tab may have opened it, or changed it for another one.
    state.recoveryUnlocked = undefined;
    const result = await work(state);
    assertCurrentMessageState(state);
    return result;
  });
}
