import type { Calendar } from 'expo-localization';

import { clockTime } from './format';

test.each([
  [false, '9:05 PM'],
  [true, '21:05'],
])('the time of day follows the phone’s own switch for 24 hours: %s', (uses24hourClock, written) => {
  const phone = jest.requireMock<{ getCalendars(): Partial<Calendar>[] }>('expo-localization');
  jest.spyOn(phone, 'getCalendars').mockReturnValue([{ uses24hourClock }]);
  expect(clockTime('2027-01-05T21:05:00')).toBe(written);
});
