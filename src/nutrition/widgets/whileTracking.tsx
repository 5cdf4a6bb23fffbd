import type { ComponentType } from 'react';

import { useProfileStore } from '@/core/profile/store';

import { NutritionDisabledScreen } from '../screens/NutritionDisabledScreen';

/**
 * For every nutrition screen: it isn't even mounted, and so asks for nothing, while its owner doesn't count calories.
 *
 *     export const HistoryScreen = whileTracking(function History() { … });
 */
export function whileTracking(Screen: ComponentType): ComponentType {
  return function TrackedScreen() {
    const isTracking = useProfileStore((store) => store.nutritionTracking);
    return isTracking ? <Screen /> : <NutritionDisabledScreen />;
  };
}
