import { addDays, daysBetween, dayOf, now, ownDay } from '../../clock';
import { day, inCamelCase, optional, record, type Reader } from '../../input';
import { Refusal } from '../../refusal';

const readBody = record({ clientDate: optional(day, undefined) });
const readQuery = record({ date: optional(day, undefined) });

/** Nowhere on earth it is another day than yesterday, today or tomorrow: whoever says so has a wrong clock. */
const todayOr = (given: string | undefined) =>
  given !== undefined && Math.abs(daysBetween(ownDay(), given)) <= 1 ? given : dayOf(now());

/** The runner's own day, which every change of the plan names. */
export const dayIn = (body: unknown): string => todayOr(readBody(inCamelCase(body)).clientDate);

/** The same for what is only read. */
export const dayAsked = (query: unknown): string => todayOr(readQuery(query).date);

/** The day of something that has happened. Somewhere on earth it is tomorrow already. */
export const pastDay: Reader<string> = (value, name) => {
  const date = day(value, name);
  if (date > addDays(ownDay(), 1)) throw new Refusal(400, `"${name}" must not lie in the future.`);
  return date;
};
