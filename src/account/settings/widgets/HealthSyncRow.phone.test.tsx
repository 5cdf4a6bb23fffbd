/*
 * Plays two trips from the health row to the phone's settings and back, the first without access
 * granted and the second with it. The platform, the settings page and the app's lifecycle are
 * replaced, while the row and the health store are the real ones.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';

import * as platform from '@/health/sync/platform';
import { ACCESS_REFUSED } from '@/health/sync/resultText';
import { useHealthStore } from '@/health/sync/store';
import { lifecycle } from '@/native/lifecycle';
import type { AppState } from '@/native/lifecycle/types';
import { phoneSettings } from '@/native/phoneSettings';

import { HealthSyncRow } from './HealthSyncRow';

test('whoever has refused Health Connect for good allows it in its settings, and the switch is on when they come back', async () => {
  jest.useFakeTimers();
  const openForHealth = jest.spyOn(phoneSettings!, 'openForHealth').mockResolvedValue();
  const hasAccess = jest.spyOn(platform, 'checkConnected').mockResolvedValue(false);
  let tell: (state: AppState) => void = () => {};
  // Keeps the listener the code under test hands over, so that the test itself can say when the
  // app is in front again.
  jest.spyOn(lifecycle, 'subscribe').mockImplementation((listener) => {
    tell = listener;
    return () => {};
  });
  const goThereAndBack = () =>
    act(async () => {
      fireEvent.press(screen.getByText('Open settings'), { nativeEvent: {} });
      // Lets what the press has started run first, so that a listener is there before 'active' is
      // told.
      await jest.advanceTimersByTimeAsync(0);
      tell('active');
      await jest.advanceTimersByTimeAsync(1000);
    });

  useHealthStore.setState({ available: true, availability: 'available' });
  render(<HealthSyncRow />);
  expect(screen.queryByText('Open settings')).toBeNull();
  // The refusal alone brings up the button; a moment earlier, with the platform available but no
  // result, it was not there.
  act(() => useHealthStore.setState({ lastResult: ACCESS_REFUSED }));
  await goThereAndBack();
  expect(useHealthStore.getState()).toMatchObject({ enabled: false, pendingConnect: false });
  hasAccess.mockResolvedValue(true);
  await goThereAndBack();
  expect(openForHealth).toHaveBeenCalledTimes(2);
  expect(useHealthStore.getState()).toMatchObject({ enabled: true, pendingConnect: false });
  jest.useRealTimers();
});
