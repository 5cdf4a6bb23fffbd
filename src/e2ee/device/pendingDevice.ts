import type { MessageE2eeState } from '../runtime/types';
import { needsFreshIdentity, takeFreshIdentity } from './freshIdentity';
import { registerDevice } from './registration';

/** What a device does to be let in. Another one may have turned it away meanwhile: then it tries again as a new one. */
export async function asPendingDevice<Result>(state: MessageE2eeState, work: () => Promise<Result>): Promise<Result> {
  try {
    return await work();
  } catch (error) {
    if (!needsFreshIdentity(error, state)) throw error;
    await takeFreshIdentity(state);
    await registerDevice(state);
    return work();
  }
}
