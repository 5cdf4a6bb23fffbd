import { getCalendars } from 'expo-localization';

import type { CountsTo24 } from './types';

/** Intl goes by the language alone and knows nothing of the phone's own switch. */
export const countsTo24: CountsTo24 = () => getCalendars()[0]?.uses24hourClock ?? false;
