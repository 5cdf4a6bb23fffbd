import type { PickFor, TakeLostPick } from './types';

/** A page stays while its dialog is open. */
export const pickFor: PickFor = (_, pick) => pick();

export const takeLostPick: TakeLostPick = async () => [];
