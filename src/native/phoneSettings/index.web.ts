import type { MaybePhoneSettings } from './types';

export const phoneSettings: MaybePhoneSettings = null;
