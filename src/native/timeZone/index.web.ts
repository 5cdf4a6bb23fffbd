import type { FindTimeZone } from './types';

/** The older way takes a slow phone's browser longer than a request does. */
export const findTimeZone: FindTimeZone = () =>
  // eslint-disable-next-line no-restricted-syntax -- It only names the zone.
  globalThis.Temporal?.Now.timeZoneId() ?? Intl.DateTimeFormat().resolvedOptions().timeZone;
