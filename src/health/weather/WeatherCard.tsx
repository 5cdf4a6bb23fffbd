/*
 * Draws the weather panel from two sources: useWeather gives the finished texts and icon, while
 * the parts below read the raw figures and the state of the permission from the store. As long as
 * useWeather gives nothing, NoWeather takes the place of both the summary and the measures.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon } from '@/shell/widgets/Icon';

import { Card } from '@/shell/widgets/Card';
import { useWeatherStore } from './store';
import { useWeather } from './useWeather';

/** Home's panel about the weather. */
export function WeatherCard() {
  const weather = useWeather();
  return (
    <Card icon="weather-partly-cloudy" title="WEATHER">
      {weather ? (
        <>
          <View style={styles.row}>
            <View style={styles.texts}>
              <AppText type="figureL">
                {weather.degrees}
                {weather.label && <AppText type="body" color="soft">{`  ${weather.label}`}</AppText>}
              </AppText>
              <AppText type="small" color="soft">
                {weather.hint}
              </AppText>
            </View>
            <Icon name={weather.icon} size={44} color={weather.iconColor} />
          </View>
          <Measures />
        </>
      ) : (
        <NoWeather />
      )}
    </Card>
  );
}

/**
 * Stands only beside a known weather, yet each figure may still be null by itself and then shows a
 * dash. Zero is a real value and is drawn.
 */
function Measures() {
  const { feelsLikeC, humidity, windKmh } = useWeatherStore();
  // A sign is set as large as its figure, a unit in the small type after it: 11.6 becomes "12
  // km/h".
  const tiles = [
    { label: 'FEELS LIKE', value: feelsLikeC, sign: '°' },
    { label: 'HUMIDITY', value: humidity, sign: '%' },
    { label: 'WIND', value: windKmh, unit: ' km/h' },
  ];
  // The label is also the key, so no two tiles may share one.
  return (
    <View style={styles.row}>
      {tiles.map(({ label, value, sign = '', unit = '' }) => (
        <View key={label} style={styles.tile}>
          {value === null ? (
            <AppText type="figureS" color="muted">
              —
            </AppText>
          ) : (
            <AppText type="figureS">
              {`${Math.round(value)}${sign}`}
              <AppText type="caption" color="muted">
                {unit}
              </AppText>
            </AppText>
          )}
          <AppText type="over" color="muted" numberOfLines={1}>
            {label}
          </AppText>
        </View>
      ))}
    </View>
  );
}

function NoWeather() {
  const { loading, permissionGranted, requestPermission } = useWeatherStore();
  // Only a plain false counts as refused. With any other value there is no button, and the text
  // depends on loading.
  const isRefused = permissionGranted === false;
  // Not seen after a refusal, whose own text goes first even during loading.
  const text = loading ? 'Checking the sky…' : 'Weather unavailable';
  return (
    <View style={styles.row}>
      <Icon name={isRefused ? 'map-marker-off-outline' : 'weather-partly-cloudy'} color="muted" />
      <AppText color="soft" style={styles.texts}>
        {isRefused ? 'Enable location for local weather' : text}
      </AppText>
      {isRefused && <Button label="Enable" kind="tonal" size="small" onPress={() => void requestPermission()} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1, gap: space.xs },
  tile: { flex: 1 },
});
