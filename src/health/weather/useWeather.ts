import { useCallback } from 'react';
import { useFocusEffect } from 'expo-router';

import { lifecycle } from '@/native/lifecycle';
import { skyColor } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { describeWeather, runningHint } from './sky';
import { useWeatherStore } from './store';

const LOOK_AGAIN_MS = 10 * 60 * 1000;
const refresh = () => void useWeatherStore.getState().refresh();

/** The weather in words, kept up to date while its screen shows; null when there is none. */
export function useWeather() {
  useLoadWhenShown(refresh);
  useFocusEffect(
    useCallback(() => {
      const timer = setInterval(refresh, LOOK_AGAIN_MS);
      const stopListening = lifecycle.subscribe((state) => {
        if (state === 'active') refresh();
      });
      return () => {
        clearInterval(timer);
        stopListening();
      };
    }, []),
  );

  const { temperatureC, feelsLikeC, windKmh, weatherCode, isDay } = useWeatherStore();
  if (temperatureC === null || weatherCode === null) return null;
  const { icon, label } = describeWeather(weatherCode, isDay);
  const hint = runningHint({ weatherCode, feelsLikeC: feelsLikeC ?? temperatureC, windKmh: windKmh ?? 0 });
  return {
    icon,
    // "Foggy — stay visible" has said it.
    label: hint.startsWith(label) ? null : label,
    hint,
    iconColor: isDay ? skyColor.day : skyColor.night,
    degrees: `${Math.round(temperatureC)}°`,
  };
}
