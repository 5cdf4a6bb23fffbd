import type { CountsTo24 } from './types';

let hasHalves: boolean | undefined;

export const countsTo24: CountsTo24 = () => {
  // eslint-disable-next-line no-restricted-syntax -- It only says how hours are counted.
  hasHalves ??= new Intl.DateTimeFormat(undefined, { hour: 'numeric' }).resolvedOptions().hour12 ?? false;
  return !hasHalves;
};
