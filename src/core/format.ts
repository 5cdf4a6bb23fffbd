import { countsTo24 } from '@/native/clock';

import { localDateOf, localToday, type LocalDate } from './localDate';
import { roundHalfUp, twoDigits } from './numbers';

// How days, times and figures are written on every screen: in English, as all texts are, whatever the phone speaks.

/** Without trailing zeros: 62.5 stays, 60.0 is "60". */
export const decimal = (value: number, atMost = 1): string => String(roundHalfUp(value, atMost));

/** With exactly that many decimals: 62 is "62.0". */
export const withDecimals = (value: number, decimals: number): string => roundHalfUp(value, decimals).toFixed(decimals);

/** What went up has a plus: "+0.15", "-0.20", "0.00". */
export const signed = (value: number, decimals: number): string =>
  `${roundHalfUp(value, decimals) > 0 ? '+' : ''}${withDecimals(value, decimals)}`;

/** 12,345 */
export const grouped = (value: number): string => String(Math.round(value)).replace(/\B(?=(\d{3})+$)/g, ',');

/** How many there are of something: 9999, and 10,000 with the thousands set apart. */
export const counted = (count: number): string => (count < 10_000 ? String(count) : grouped(count));

/** "1 set", "2 sets"; `write` makes a large count shorter or easier to read. */
export const countOf = (count: number, thing: string, write: (count: number) => string = String): string =>
  `${write(count)} ${thing}${count === 1 ? '' : 's'}`;

/** A count short enough to stand below a button: 999, 1.0k, 1.2k. */
export const formatCount = (count: number): string =>
  count < 1000 ? String(count) : `${(Math.round(count / 100) / 10).toFixed(1)}k`;

type Length = 'long' | 'short' | 'narrow';
interface DayParts {
  weekday?: Length;
  month?: Exclude<Length, 'narrow'>;
  day?: 'numeric';
  year?: 'numeric';
}

const WEEKDAYS = 'Sunday,Monday,Tuesday,Wednesday,Thursday,Friday,Saturday'.split(',');
const MONTHS = 'January,February,March,April,May,June,July,August,September,October,November,December'.split(',');
const LETTERS = { long: Infinity, short: 3, narrow: 1 };

const IS_DAY = /^\d{4}-\d\d-\d\d$/;

/** A day by itself is that day everywhere; a moment belongs to the day that it is here. Null for what is neither. */
function dayOf(at: LocalDate | string | null | undefined): LocalDate | null {
  if (!at || Number.isNaN(Date.parse(at))) return null;
  return IS_DAY.test(at) ? at : localDateOf(at);
}

/**
 * A day or a moment, in the parts that are asked for; "" for what is no date. The names stand here because the browser's
 * own writer takes longer to begin than a screen full of cards to draw.
 */
export function writeDay(at: LocalDate | string | null | undefined, parts: DayParts): string {
  const written = dayOf(at);
  if (written === null) return '';
  const date = new Date(written);
  const weekday = parts.weekday && WEEKDAYS[date.getUTCDay()]!.slice(0, LETTERS[parts.weekday]);
  const month = parts.month && MONTHS[date.getUTCMonth()]!.slice(0, LETTERS[parts.month]);
  const monthAndDay = [month, parts.day && date.getUTCDate()].filter(Boolean).join(' ');
  const year = parts.year && date.getUTCFullYear();
  const day = [monthAndDay, year].filter(Boolean).join(parts.day ? ', ' : ' ');
  return [weekday, day].filter(Boolean).join(', ');
}

/** "Jan 5", where what stands around it says the year, as on a chart's axis. */
export const shortDate = (at: LocalDate | string | null | undefined): string =>
  writeDay(at, { month: 'short', day: 'numeric' });

/** "Jan 5, 2027" */
export const longDate = (at: LocalDate | string | null | undefined): string =>
  writeDay(at, { month: 'short', day: 'numeric', year: 'numeric' });

/** "Jan 5", and "Jan 5, 2024" for a day of another year; with `month` "long" the month is written out. */
export function shortDay(
  at: LocalDate | string | null | undefined,
  today: LocalDate = localToday(),
  month: 'short' | 'long' = 'short',
): string {
  const isOtherYear = dayOf(at)?.slice(0, 4) !== today.slice(0, 4);
  return writeDay(at, { month, day: 'numeric', ...(isOtherYear && { year: 'numeric' }) });
}

/** "Tuesday, Jul 7", and "Tuesday, Jul 7, 2024" for a day of another year. */
export const weekdayAndDay = (at: LocalDate | string | null | undefined, today?: LocalDate): string =>
  (dayOf(at) && `${writeDay(at, { weekday: 'long' })}, ${shortDay(at, today)}`) || '';

/** "9:05 PM", or "21:05" where the phone's clock counts to 24; "" for what is no moment. */
export function clockTime(at: string | null | undefined): string {
  const date = new Date(at ?? NaN);
  if (Number.isNaN(date.getTime())) return '';
  const hour = date.getHours();
  const minute = twoDigits(date.getMinutes());
  if (countsTo24()) return `${twoDigits(hour)}:${minute}`;
  return `${hour % 12 || 12}:${minute} ${hour < 12 ? 'AM' : 'PM'}`;
}

/** "Jan 5 · 9:05 PM" */
export const dayAndTime = (at: string | null | undefined): string =>
  [shortDay(at), clockTime(at)].filter(Boolean).join(' · ');

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** How long ago something was: now, 5m, 3h, 2d; after a week the day itself. */
export function formatRelative(at: string | null | undefined, now = Date.now()): string {
  const age = now - Date.parse(at ?? '');
  if (Number.isNaN(age)) return '';
  if (age < MINUTE) return 'now';
  if (age < HOUR) return `${Math.floor(age / MINUTE)}m`;
  if (age < DAY) return `${Math.floor(age / HOUR)}h`;
  return age < 7 * DAY ? `${Math.floor(age / DAY)}d` : shortDay(at, localDateOf(new Date(now)));
}

/** A time that was taken: 59.5 is "1:00", an hour "1:00:00". Nothing is "0:00": who may have no time shows a dash. */
export function formatDuration(seconds: number | null | undefined): string {
  const whole = Math.round(seconds ?? 0);
  const rest = `${twoDigits(Math.floor(whole / 60) % 60)}:${twoDigits(whole % 60)}`;
  return whole < 3600 ? rest.replace(/^0/, '') : `${Math.floor(whole / 3600)}:${rest}`;
}

/** How long something lasts: "45 min", "1 h", "1 h 20 min". */
export function lasting(minutes: number): string {
  const whole = Math.round(minutes);
  const parts = [whole >= 60 && `${Math.floor(whole / 60)} h`, (whole % 60 > 0 || whole === 0) && `${whole % 60} min`];
  return parts.filter(Boolean).join(' ');
}

/** "62.5 kg" */
export const kilograms = (kg: number): string => `${decimal(kg, 2)} kg`;

/** What the scales say, with the same decimals in every row: "62.0 kg". */
export const bodyWeight = (kg: number): string => `${withDecimals(kg, 1)} kg`;

/** What was run: "5.20 km". */
export const kilometres = (metres: number, decimals = 2): string => `${(metres / 1000).toFixed(decimals)} km`;

/** What is to be run: "400 m", "1.2 km", "5 km". */
export const distance = (metres: number): string =>
  metres < 1000 ? `${Math.round(metres)} m` : `${decimal(metres / 1000)} km`;
