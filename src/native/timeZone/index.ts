import type { FindTimeZone } from './types';

// eslint-disable-next-line no-restricted-syntax -- It only names the zone.
export const findTimeZone: FindTimeZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone;
