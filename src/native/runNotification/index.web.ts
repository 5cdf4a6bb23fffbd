import type { MaybeRunNotification } from './types';

// A page in the background gets no fixes, so there is nothing to tell.
export const runNotification: MaybeRunNotification = null;
