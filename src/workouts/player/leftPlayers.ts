import type { Player } from './state';

/** Players whose screen is gone. What still runs for them goes on, but there is nobody to ask any more. */
export const leftPlayers = new WeakSet<Player>();
