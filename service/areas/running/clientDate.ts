import { dayOf, now } from '../../clock';
import { day, inCamelCase, optional, record } from '../../input';

const readBody = record({ clientDate: optional(day, undefined) });
const readQuery = record({ date: optional(day, undefined) });

/** The runner's own day, which every change of the plan names. */
export const dayIn = (body: unknown): string => readBody(inCamelCase(body)).clientDate ?? dayOf(now());

/** The same for what is only read. */
export const dayAsked = (query: unknown): string => readQuery(query).date ?? dayOf(now());
