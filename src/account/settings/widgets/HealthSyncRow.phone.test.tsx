import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { ACCESS_REFUSED } from '@/health/sync/resultText';
import { useHealthStore } from '@/health/sync/store';
import { phoneSettings } from '@/native/phoneSettings';

import { HealthSyncRow } from './HealthSyncRow';

test('whoever has refused Health Connect for good finds its settings beside the switch', () => {
  const openForHealth = jest.spyOn(phoneSettings!, 'openForHealth').mockResolvedValue();
  useHealthStore.setState({ available: true, availability: 'available' });
  render(<HealthSyncRow />);
  expect(screen.queryByText('Open settings')).toBeNull();
  act(() => useHealthStore.setState({ lastResult: ACCESS_REFUSED }));
  fireEvent.press(screen.getByText('Open settings'), { nativeEvent: {} });
  expect(openForHealth).toHaveBeenCalled();
});
