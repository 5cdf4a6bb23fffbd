export const now = () => new Date().toISOString();

/** The calendar day of a moment, where the service runs, as "YYYY-MM-DD". */
export function dayOf(moment: string): string {
  const date = new Date(moment);
  const parts = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
  return parts.map((part) => String(part).padStart(2, '0')).join('-');
}

const DAY_MS = 24 * 60 * 60 * 1000;

/** Days are texts such as "2026-05-04", and know no time zone. */
export const addDays = (day: string, days: number) =>
  new Date(Date.parse(`${day}T00:00:00Z`) + days * DAY_MS).toISOString().slice(0, 10);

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
