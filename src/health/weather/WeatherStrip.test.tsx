/*
 * Renders the strip from a state put straight into the store; focus and loading do nothing here,
 * so they can't replace it.
 */
import { render } from '@testing-library/react';

import { useWeatherStore } from './store';
import { WeatherStrip } from './WeatherStrip';

jest.mock('expo-router', () => ({ useFocusEffect: () => {} }));
jest.mock('@/shell/useLoadWhenShown', () => ({ useLoadWhenShown: () => {} }));

// Fog leaves a single text, which must follow the degrees without a dot.
it.each([
  [3, '12° Overcast · Perfect running weather'],
  [45, '12° Foggy — stay visible'],
])('says of the weather %s "%s"', (weatherCode, text) => {
  useWeatherStore.setState({ permissionGranted: true, temperatureC: 12, feelsLikeC: 12, windKmh: 3, weatherCode });
  expect(render(<WeatherStrip />).container.textContent).toContain(text);
});
