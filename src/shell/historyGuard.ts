import type { GuardHistory } from './historyGuard.types';

/** A phone has no history besides the router's, which asks by itself. */
export const guardHistory: GuardHistory = () => () => {};
