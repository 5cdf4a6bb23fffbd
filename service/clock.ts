import { AsyncLocalStorage } from 'node:async_hooks';

import type { FastifyInstance } from 'fastify';

export const now = () => new Date().toISOString();

/** Shows a moment as "2026-05-04 18:30:00". */
type Clock = Intl.DateTimeFormat;
const newClock = (timeZone?: string): Clock =>
  new Intl.DateTimeFormat('sv-SE', { dateStyle: 'short', timeStyle: 'medium', timeZone });

const ownClock = newClock();
const clocks = new Map<string, Clock>();
const personsClock = new AsyncLocalStorage<Clock>();

/** More than there are time zones, but every name can be written in thousands of ways. */
const MOST_CLOCKS = 700;

function clockIn(timeZone: string): Clock {
  try {
    const clock = clocks.get(timeZone) ?? newClock(timeZone);
    if (clocks.size === MOST_CLOCKS && !clocks.has(timeZone)) clocks.clear();
    clocks.set(timeZone, clock);
    return clock;
  } catch {
    return ownClock;
  }
}

/** From here on "today" is the day of whoever asks, whose app names their time zone ("Asia/Tokyo"). */
export function followClocks(app: FastifyInstance): void {
  app.addHook('preHandler', ({ headers }, _, done) => {
    const timeZone = headers['x-time-zone'];
    personsClock.run(typeof timeZone === 'string' ? clockIn(timeZone) : ownClock, done);
  });
}

const shown = (moment: string | number, clock = personsClock.getStore() ?? ownClock) => clock.format(new Date(moment));

/** The calendar day of a moment as "YYYY-MM-DD", by the clock of whoever asks; without a request by the service's. */
export const dayOf = (moment: string) => shown(moment).slice(0, 10);

/** Today where the service runs, whoever asks. */
export const ownDay = () => shown(now(), ownClock).slice(0, 10);

const DAY_MS = 24 * 60 * 60 * 1000;

/** When the clocks of `dayOf`, or those of the service, show this minute of a day. */
export function momentOn(day: string, minuteOfDay: number, { ofService = false } = {}): Date {
  const wanted = Date.parse(`${day}T00:00:00Z`) + minuteOfDay * 60_000;
  const clock = ofService ? ownClock : undefined;
  const aheadAt = (moment: number) => Date.parse(`${shown(moment, clock).replace(' ', 'T')}Z`) - moment;
  return new Date(wanted - aheadAt(wanted - aheadAt(wanted)));
}

/** How long it is until the day begins by those clocks, which may be changed before. */
export const secondsUntil = (day: string, clocks?: { ofService: boolean }) =>
  Math.ceil((momentOn(day, 0, clocks).getTime() - Date.parse(now())) / 1000);

/** Days are texts such as "2026-05-04", and know no time zone. */
export const addDays = (day: string, days: number) =>
  new Date(Date.parse(`${day}T00:00:00Z`) + days * DAY_MS).toISOString().slice(0, 10);

/** Counts the days, for whatever goes through many of them. */
export const dayNumber = (day: string) => Date.parse(day) / DAY_MS;

/** The same for weeks, which begin on Mondays. */
export const weekNumber = (day: string) => Math.floor((dayNumber(day) + 3) / 7);

export const daysBetween = (from: string, to: string) => Math.round((Date.parse(to) - Date.parse(from)) / DAY_MS);

/** 0 is Monday. */
export const weekdayOf = (day: string) => (new Date(`${day}T00:00:00Z`).getUTCDay() + 6) % 7;

/** The first day of its week. */
export const mondayOf = (day: string) => addDays(day, -weekdayOf(day));

/** A moment on an earlier day, for demo data that looks lived in whenever the service first starts. */
export function daysAgo(days: number, time: `${number}:${number}`): string {
  const [hours, minutes] = time.split(':').map(Number);
  const date = new Date();
  date.setDate(date.getDate() - days);
  date.setHours(hours ?? 0, minutes, 0, 0);
  return date.toISOString();
}

/** Of those made in the same moment, the last of the list comes first. */
export const newestFirst = <Row extends { createdAt: string }>(rows: Row[]): Row[] =>
  rows.toReversed().sort((a, b) => b.createdAt.localeCompare(a.createdAt));
