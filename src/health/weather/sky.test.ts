/*
 * Pins down which icon, label and running hint belong to a weather code.
 */
import { describeWeather, runningHint } from './sky';

// Neighbours may differ: 66 is plain rain between two heavy ones. 50 shows what a code without a
// description gets.
it.each([
  [65, true, 'weather-pouring', 'Heavy rain'],
  [66, true, 'weather-rainy', 'Rain'],
  [67, true, 'weather-pouring', 'Heavy rain'],
  [0, false, 'weather-night', 'Clear night'],
  [2, false, 'weather-night-partly-cloudy', 'Partly cloudy'],
  [81, false, 'weather-rainy', 'Showers'],
  [50, true, 'weather-partly-cloudy', 'Mixed'],
  [99, true, 'weather-lightning-rainy', 'Thunderstorm'],
])('describes code %i', (code, isDay, icon, label) => {
  expect(describeWeather(code, isDay)).toEqual({ icon, label });
});

// The order of the checks matters: storms win over 30° of heat, and heat and frost win over wind.
// 18° is still perfect, 19° merely good.
it.each([
  [95, 30, 0, 'Storms — consider the treadmill'],
  [58, 12, 0, 'Rainy — watch your step'],
  [3, 30, 30, 'Hot — hydrate well'],
  [3, 0, 30, 'Freezing — warm up indoors first'],
  [3, 10, 25, 'Windy — expect slower splits'],
  [3, 18, 0, 'Perfect running weather'],
  [3, 19, 0, 'Good conditions for a run'],
  [3, 4, 0, 'Good conditions for a run'],
])('code %i at %i° with %i km/h of wind', (weatherCode, feelsLikeC, windKmh, hint) => {
  expect(runningHint({ weatherCode, feelsLikeC, windKmh })).toBe(hint);
});
