import { StyleSheet } from 'react-native';

import { FactRow } from '@/shell/widgets/rows/FactRow';
import { AppText } from '@/shell/widgets/AppText';

import { useWeatherStore } from './store';
import { useWeather } from './useWeather';

/** One line about the weather for a run. Nothing where it isn't known, or the phone may not be located. */
export function WeatherStrip() {
  const weather = useWeather();
  const { permissionGranted, loading } = useWeatherStore();
  if (permissionGranted === false) return null;
  // Holds the place, so that nothing moves below a finger.
  if (!weather) return permissionGranted && loading && <FactRow icon="weather-partly-cloudy">…</FactRow>;
  return (
    <FactRow icon={weather.icon} iconColor={weather.iconColor} oneLine>
      <AppText type="small" style={styles.degrees}>
        {weather.degrees}
      </AppText>
      {` ${[weather.label, weather.hint].filter(Boolean).join(' · ')}`}
    </FactRow>
  );
}

const styles = StyleSheet.create({ degrees: { fontWeight: '700' } });
