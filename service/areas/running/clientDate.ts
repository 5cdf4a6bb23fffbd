import { addDays, dayOf, now } from '../../clock';
import { day, inCamelCase, optional, record, type Reader } from '../../input';
import { Refusal } from '../../refusal';

const readBody = record({ clientDate: optional(day, undefined) });
const readQuery = record({ date: optional(day, undefined) });

/** The runner's own day, which every change of the plan names. */
export const dayIn = (body: unknown): string => readBody(inCamelCase(body)).clientDate ?? dayOf(now());

/** The same for what is only read. */
export const dayAsked = (query: unknown): string => readQuery(query).date ?? dayOf(now());

/** The day of something that has happened. Somewhere on earth it is tomorrow already. */
export const pastDay: Reader<string> = (value, name) => {
  const date = day(value, name);
  if (date > addDays(dayOf(now()), 1)) throw new Refusal(400, `"${name}" must not lie in the future.`);
  return date;
};
