/*
 * Asks for the current weather at a place and turns the answer into a snapshot. Only the
 * temperature is indispensable: without it the call rejects, as it does when the request fails.
 */
import { BASE_URL } from '@/core/api/address';
import { sendApiRequest } from '@/core/api/apiRequest';
import { read } from '@/core/api/fields';

export interface Place {
  lat: number;
  lon: number;
}

/** How the weather is at a place, at a moment. */
export interface WeatherSnapshot {
  temperatureC: number;
  feelsLikeC: number;
  /** Percent. */
  humidity: number;
  windKmh: number;
  /** Of the WMO. */
  weatherCode: number;
  isDay: boolean;
}

/**
 * An empty setting falls back to BASE_URL too. Slashes at the end go, since the path brings its
 * own.
 */
const SERVICE = (process.env.EXPO_PUBLIC_WEATHER_URL || BASE_URL).replace(/\/+$/, '');
const WANTED = 'temperature_2m,apparent_temperature,relative_humidity_2m,weather_code,wind_speed_10m,is_day';
const TIMEOUT_MS = 10_000;

/** Asks the forecast service, which isn't told who asks. Rejects when it doesn't know. */
export async function fetchForecast({ lat, lon }: Place): Promise<WeatherSnapshot> {
  const { data } = await sendApiRequest<{ current?: unknown } | null>({
    method: 'GET',
    address: `${SERVICE}/v1/forecast`,
    params: { latitude: lat.toFixed(3), longitude: lon.toFixed(3), current: WANTED, timezone: 'auto' },
    timeout: TIMEOUT_MS,
  });
  const { number } = read(data?.current);
  // Null as the fallback keeps a missing temperature apart from a real 0°.
  const temperatureC = number('temperature_2m', null);
  if (temperatureC === null) throw new Error('The forecast has no temperature');
  // Without a felt temperature the measured one stands in, and only a 0 for is_day makes it night.
  return {
    temperatureC,
    feelsLikeC: number('apparent_temperature', temperatureC),
    humidity: number('relative_humidity_2m'),
    windKmh: number('wind_speed_10m'),
    weatherCode: number('weather_code'),
    isDay: number('is_day', 1) !== 0,
  };
}
