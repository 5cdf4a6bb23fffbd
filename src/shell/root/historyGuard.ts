import type { CloseOnStepBack, GuardHistory } from './historyGuard.types';

/** A phone has no history besides the router's, which asks by itself. */
export const guardHistory: GuardHistory = () => () => {};

/** The phone's own windows hear of its back key. */
export const closeOnStepBack: CloseOnStepBack = () => () => {};
