import { router } from 'expo-router';

import { goBack as back, openSection } from '@/shell/navigation';

const now = () => String(Date.now());

export const openStrength = (initialTab: 'workouts' | 'exercises') =>
  openSection('/workouts', { initialTab, t: now() });

/** Back to the workout's player where it is open beneath; it loads the workout anew for every new `t`. */
export const openPlayer = (workoutId: string, initialExerciseId: string) =>
  router.dismissTo({ pathname: '/workouts/[id]/play', params: { id: workoutId, initialExerciseId, t: now() } });

export const goBack = () => back('/workouts');

/** From a section of the tab bar, for which `router.replace` would keep that section in the way back. */
export function replaceByStrength(): void {
  if (router.canGoBack()) router.back();
  openStrength('workouts');
}
