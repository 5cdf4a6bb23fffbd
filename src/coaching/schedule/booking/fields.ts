/*
 * Turns a session, or the defaults for a new one, into what the form holds, and turns that back
 * into a booking. Between `fieldsOf` and `checkFields` the values stay as typed, so they may be
 * incomplete or wrong until the check has passed. The constants are the choices on offer and the
 * limits that the check applies.
 */
import type { SessionType } from '@/core/contract/sessions';
import { clockTime } from '@/core/format';
import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';
import { readNumber, type NumberKind } from '@/shell/form/typedNumber';

import type { CoachingSession, NewSession } from '../../sessionRecords';
import { buildIso } from '../times';

export const DURATION_PRESETS = [30, 45, 60, 90, 120] as const;
export const REPEATS = [
  { value: 'none', label: 'Once' },
  { value: 'weekly', label: 'Weekly' },
  { value: 'biweekly', label: 'Biweekly' },
] as const;
export const COUNTS = [4, 8, 12, 16] as const;

const SHORTEST = 5;
const LONGEST = 480;
export const MINUTES: NumberKind = { whole: true, min: SHORTEST, max: LONGEST, unit: 'min' };

/** What the form holds, as it was typed and tapped. */
export interface SessionFields {
  /** The client's user id. */
  client: number | null;
  /**
   * Any text until `checkFields` has matched it against YYYY-MM-DD.
   */
  date: string;
  time: string;
  /**
   * Can be a length without a chip, if a booked session has one.
   */
  preset: number;
  /** Holds over the preset. */
  customMinutes: string;
  sessionType: string;
  location: string;
  notes: string;
  recurrence: (typeof REPEATS)[number]['value'];
  occurrences: number;
}

/** In the morning; today that may be over. */
function proposedTime(day: LocalDate): string {
  const nextHour = new Date().getHours() + 1;
  // The next full hour is used only today and only from nine o'clock on. Being above 9 also gives
  // it the two digits that the ISO text needs, since nothing is padded here.
  return day === localToday() && nextHour > 9 && nextHour < 24 ? clockTime(`${day}T${nextHour}:00:00`) : '09:00 AM';
}

const newFields = (day: LocalDate): SessionFields => ({
  client: null,
  date: day,
  time: proposedTime(day),
  preset: 60,
  customMinutes: '',
  sessionType: 'strength',
  location: '',
  notes: '',
  recurrence: 'none',
  occurrences: 8,
});

/** The form as it opens, for a session that is booked already or for a new one: on `day`, or else tomorrow. */
export function fieldsOf(session?: CoachingSession, day = addDaysIso(localToday(), 1)): SessionFields {
  if (!session) return newFields(day);
  const { client, scheduledAt, durationMinutes, sessionType, location, notes } = session;
  const isPreset = DURATION_PRESETS.some((minutes) => minutes === durationMinutes);
  // An unusual length such as 75 goes into both fields, so emptying the custom field still leaves
  // 75 and not 60. Recurrence and count keep the defaults of a new session.
  return {
    ...newFields(scheduledAt.slice(0, 10)),
    client,
    time: clockTime(scheduledAt),
    preset: durationMinutes,
    customMinutes: isPreset ? '' : String(durationMinutes),
    sessionType,
    location,
    notes,
  };
}

interface Problem {
  title: string;
  message?: string;
}

export const NOT_SAVED = {
  title: 'Error',
  message: 'Could not save session. Check the date and try again.',
} satisfies Problem;

/**
 * `problem` is declared undefined beside a booking, so that testing it tells TypeScript which of
 * the two it has.
 */
type Checked = { problem: Problem } | { problem?: undefined; booking: Required<NewSession> };

/** The first thing that is wrong, or else what the fields say. */
export function checkFields(fields: SessionFields): Checked {
  // The checks run in the order client, date, duration, time, and the first failure is the one
  // reported. `others` passes on location, notes and repetition unchanged.
  const { client, date, time, preset, customMinutes, sessionType, ...others } = fields;
  if (client === null) return { problem: { title: 'Select a client first' } };
  if (!/^\d{4}-\d{2}-\d{2}$/.test(date)) return { problem: { title: 'Use date format YYYY-MM-DD' } };
  const custom = readNumber(customMinutes, MINUTES);
  // An empty field has no value and falls back to the preset. For a refused number the result is
  // not used, as the next line returns.
  const durationMinutes = custom.value ?? preset;
  if (custom.problem) return { problem: { title: `Duration must be between ${SHORTEST} and ${LONGEST} minutes` } };
  // Catches what the pattern lets through, such as month 13, and times such as 25:00.
  const scheduledAt = buildIso(date, time);
  if (!scheduledAt) return { problem: NOT_SAVED };
  return { booking: { ...others, client, scheduledAt, durationMinutes, sessionType: sessionType as SessionType } };
}
