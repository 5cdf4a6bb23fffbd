import { act, renderHook } from '@testing-library/react';

import { useToday } from './useToday';

afterEach(() => jest.useRealTimers());

it('is the next day at midnight, and at once when the app comes back', () => {
  jest.useFakeTimers({ now: new Date('2027-03-04T23:58') });
  const { result } = renderHook(useToday);
  expect(result.current).toBe('2027-03-04');
  act(() => jest.advanceTimersByTime(3 * 60_000));
  expect(result.current).toBe('2027-03-05');

  jest.setSystemTime(new Date('2027-03-06T07:00'));
  act(() => void document.dispatchEvent(new Event('visibilitychange')));
  expect(result.current).toBe('2027-03-06');
});
