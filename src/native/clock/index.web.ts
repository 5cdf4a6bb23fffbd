import type { Clock } from './types';

let hasHalves: boolean | undefined;

export const clock = {
  /** The older way takes a slow phone's browser longer than a request does. */
  timeZone: () =>
    // eslint-disable-next-line no-restricted-syntax -- It only names the zone.
    globalThis.Temporal?.Now.timeZoneId() ?? Intl.DateTimeFormat().resolvedOptions().timeZone,
  countsTo24() {
    // eslint-disable-next-line no-restricted-syntax -- It only says how hours are counted.
    hasHalves ??= new Intl.DateTimeFormat(undefined, { hour: 'numeric' }).resolvedOptions().hour12 ?? false;
    return !hasHalves;
  },
} satisfies Clock;
