import type { HttpRequest } from '@/native/http/types';

const HOUR_MS = 60 * 60 * 1000;
const current = { temperature_2m: 11.6, apparent_temperature: 9.4, weather_code: 3, is_day: 0 };

/** The app starts on a phone that last asked for the weather so many hours ago. */
async function start(hours: number) {
  jest.resetModules();
  const { storedItems } = await import('@/native/keyValue/fake');
  const { server, sentRequests } = await import('@/native/http/fake');
  const { location } = await import('@/native/location');
  const { useWeatherStore } = await import('./store');
  const fetchedAt = new Date(Date.now() - hours * HOUR_MS).toISOString();
  const kept = { temperatureC: 20, feelsLikeC: 21, humidity: 50, windKmh: 3, weatherCode: 0, isDay: true };
  storedItems.set('weather.v1', JSON.stringify({ ...kept, lat: 1, lon: 2, fetchedAt }));
  const here = { coords: { latitude: 51.50735, longitude: -0.12776 }, timestamp: 0 };
  const phone = {
    location: Object.assign(location, { hasPermission: async () => true, find: async () => here }),
    service: server,
    asked: () => sentRequests.map(({ url }: HttpRequest) => new URL(url).search),
  };
  server.answer = () => ({ status: 200, body: JSON.stringify({ current }) });
  return { ...phone, weather: useWeatherStore };
}

it('asks for the weather here, by a place that is good enough for it', async () => {
  const { weather, asked } = await start(2);
  await weather.getState().refresh();
  expect(weather.getState()).toMatchObject({
    temperatureC: 11.6,
    feelsLikeC: 9.4,
    humidity: 0,
    weatherCode: 3,
    isDay: false,
    loading: false,
  });
  expect(asked()).toHaveLength(1);
  expect(decodeURIComponent(asked()[0]!)).toBe(
    '?latitude=51.507&longitude=-0.128&current=temperature_2m,apparent_temperature,relative_humidity_2m,weather_code,wind_speed_10m,is_day&timezone=auto',
  );
  await weather.getState().refresh();
  expect(asked()).toHaveLength(1);
  await weather.getState().refresh(true);
  expect(asked()).toHaveLength(2);
});

it.each([
  ['shows what is ten minutes old without asking', 1 / 6, 20, 0],
  ['shows what is two hours old while the service is silent', 2, 20, 1],
  ['has no weather rather than that of last week', 7 * 24, null, 1],
])('%s', async (_, hours, temperatureC, requests) => {
  const { weather, service, asked } = await start(hours);
  service.answer = () => ({ status: 503, body: '' });
  await weather.getState().refresh();
  expect(weather.getState()).toMatchObject({ temperatureC, loading: false });
  expect(asked()).toHaveLength(requests);
});

it('forgets a weather that grows old on screen', async () => {
  const { weather, service } = await start(2);
  service.answer = () => ({ status: 503, body: '' });
  await weather.getState().refresh();
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 5 * HOUR_MS);
  await weather.getState().refresh();
  jest.restoreAllMocks();
  expect(weather.getState()).toMatchObject({ temperatureC: null, lastFetchedAt: null });
});

it('asks for the former place when the phone cannot tell where it is', async () => {
  const { weather, location, asked } = await start(48);
  Object.assign(location, { find: () => Promise.reject(new Error('No sky')) });
  await weather.getState().refresh();
  expect(asked()[0]).toMatch('latitude=1.000&longitude=2.000');
});

it('asks nobody without permission, and at once when it is given', async () => {
  const { weather, location, asked } = await start(2);
  Object.assign(location, { hasPermission: async () => false, allow: async () => true });
  await weather.getState().refresh();
  expect(weather.getState()).toMatchObject({ permissionGranted: false, temperatureC: 20 });
  expect(asked()).toEqual([]);
  location.hasPermission = async () => true;
  await weather.getState().requestPermission();
  expect(weather.getState()).toMatchObject({ permissionGranted: true, temperatureC: 11.6 });
});
