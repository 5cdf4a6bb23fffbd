import { router } from 'expo-router';

import { openSection } from '@/shell/navigation';

const now = () => String(Date.now());

export const openStrength = (initialTab: 'workouts' | 'exercises') =>
  openSection('/workouts', { initialTab, t: now() });

/** Back to the workout's player where it is open beneath; it loads the workout anew for every new `t`. */
export const openPlayer = (workoutId: string, initialExerciseId: string) =>
  router.dismissTo({ pathname: '/workouts/[id]/play', params: { id: workoutId, initialExerciseId, t: now() } });

/** Also for a screen that was opened by its address, which may have nothing beneath. */
export const goBack = () => (router.canGoBack() ? router.back() : openStrength('workouts'));

/** From a section of the tab bar, for which `router.replace` would keep that section in the way back. */
export function replaceByStrength(): void {
  if (router.canGoBack()) router.back();
  openStrength('workouts');
}
