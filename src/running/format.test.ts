/*
 * Checks how durations, paces, distances and records are written, above all where rounding or a
 * missing value decides.
 */
import { formatDuration } from '@/core/format';

import {
  formatKm,
  formatPace,
  formatPaceBare,
  formatPaceCompact,
  formatPaceRange,
  formatPrValue,
  kilometresBare,
} from './format';

// Seconds are rounded before they are split, so 299.5 gives "5:00" and not "4:60". A pace of 0
// becomes a dash, yet 0.3 is still written as a pace.
it.each([
  [formatDuration, [0], '0:00'],
  [formatDuration, [null], '0:00'],
  [formatDuration, [59.5], '1:00'],
  [formatDuration, [3599.5], '1:00:00'],
  [formatDuration, [3661], '1:01:01'],
  [formatPace, [299.5], '5:00/km'],
  [formatPace, [0], '—'],
  [formatPace, [0.3], '0:00/km'],
  [formatPace, [3600], '60:00/km'],
  [formatPaceBare, [330], '5:30'],
  [formatPaceCompact, [330], `5'30"`],
  [formatPaceCompact, [undefined], '–'],
  [formatPaceRange, [300, 330], '5:00–5:30/km'],
  [formatPaceRange, [300, null], ''],
  [formatKm, [5], '5 km'],
  [formatKm, [21.0975], '21.1 km'],
  [kilometresBare, [5200], '5.20'],
  [formatPrValue, ['longest_run', 21125], '21.13 km'],
  [formatPrValue, ['longest_run', 1005], '1.00 km'],
  [formatPrValue, ['fastest_10k', 3661], '1:01:01'],
])('%p of %j is %s', (format, args, text) => {
  // The formatters take different arguments, so the cast gives them one common signature.
  expect((format as (...args: unknown[]) => string)(...args)).toBe(text);
});
