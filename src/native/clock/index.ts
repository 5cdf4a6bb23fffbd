import { getCalendars } from 'expo-localization';

import type { Clock } from './types';

export const clock = {
  // eslint-disable-next-line no-restricted-syntax -- It only names the zone.
  timeZone: () => Intl.DateTimeFormat().resolvedOptions().timeZone,
  // Intl goes by the language alone and knows nothing of the phone's own switch.
  countsTo24: () => getCalendars()[0]?.uses24hourClock ?? false,
} satisfies Clock;
