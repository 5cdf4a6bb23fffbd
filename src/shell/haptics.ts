import { haptics } from '@/native/haptics';
import type { ImpactStrength } from '@/native/haptics/types';

/** A pulse is an extra: a device that can't give it is no reason to stop or to complain. */
function tryTo(pulse: () => Promise<void>): void {
  try {
    pulse().catch(() => {});
  } catch {
    // The same holds where the device refuses at once.
  }
}

export function hapticImpact(strength: ImpactStrength = 'light'): void {
  tryTo(() => haptics.impact(strength));
}

export function hapticSuccess(): void {
  tryTo(() => haptics.success());
}

export function hapticWarning(): void {
  tryTo(() => haptics.warning());
}

export function hapticSelection(): void {
  tryTo(() => haptics.selection());
}
