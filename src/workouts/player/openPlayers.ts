import type { Player } from './state';

/** Players with a screen. What runs for another one goes on, but there is nobody to ask any more. */
export const openPlayers = new Set<Player>();
