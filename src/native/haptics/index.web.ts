import type { Haptics } from './types';

/** Milliseconds of vibration and of rest, in turn. */
const vibrate = async (...pattern: number[]): Promise<void> => {
  // Missing in Safari and Firefox; refused with a complaint until somebody has touched the page.
  if (navigator.userActivation?.hasBeenActive) navigator.vibrate?.(pattern);
};

const impactLength = { light: 10, medium: 20, heavy: 35 };

export const haptics = {
  impact: (strength) => vibrate(impactLength[strength]),
  success: () => vibrate(15, 60, 25),
  warning: () => vibrate(30, 80, 30),
  selection: () => vibrate(5),
} satisfies Haptics;
