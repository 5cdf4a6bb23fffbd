import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { openHealthConnectSettings } from 'react-native-health-connect';

import { ACCESS_REFUSED } from '@/health/sync/resultText';
import { useHealthStore } from '@/health/sync/store';

import { HealthSyncRow } from './HealthSyncRow';

jest.mock('react-native-health-connect', () => ({ openHealthConnectSettings: jest.fn() }));

test('whoever has refused Health Connect for good finds its settings beside the switch', async () => {
  useHealthStore.setState({ available: true, availability: 'available' });
  render(<HealthSyncRow />);
  expect(screen.queryByText('Open settings')).toBeNull();
  act(() => useHealthStore.setState({ lastResult: ACCESS_REFUSED }));
  fireEvent.press(screen.getByText('Open settings'), { nativeEvent: {} });
  await waitFor(() => expect(openHealthConnectSettings).toHaveBeenCalled());
});
