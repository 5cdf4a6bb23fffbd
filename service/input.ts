import { Refusal } from './refusal';

/** Checks one value that came from outside and gives it back typed, or refuses the request. */
export type Reader<T> = (value: unknown, name: string) => T;

type Read<Fields> = { [Name in keyof Fields]: Fields[Name] extends Reader<infer T> ? T : never };
type Fields = Record<string, Reader<unknown>>;

const refuse = (name: string, rule: string): never => {
  throw new Refusal(400, `"${name}" must be ${rule}.`);
};

export function text({ min = 0, max = 500 }: { min?: number; max?: number } = {}): Reader<string> {
  return (value, name) => {
    if (typeof value !== 'string') return refuse(name, 'a text');
    if (value.length < min) return refuse(name, min === 1 ? 'filled in' : `at least ${min} characters long`);
    return value.length > max ? refuse(name, `at most ${max} characters long`) : value;
  };
}

/** What people call something: filled in, and without the blanks around it. */
export const title: Reader<string> = (value, name) =>
  text({ min: 1, max: 200 })(typeof value === 'string' ? value.trim() : value, name);

/** The id of anything but a person. Some requests send it as a number. */
export const id: Reader<string> = (value, name) =>
  text({ min: 1, max: 100 })(typeof value === 'number' ? String(value) : value, name);

/** Also takes numbers written as text, as forms and query parameters send them. */
export function number({ min, max, whole }: { min: number; max: number; whole?: boolean }): Reader<number> {
  return (value, name) => {
    const given = typeof value === 'string' && value.trim() !== '' ? Number(value) : value;
    const fits = typeof given === 'number' && given >= min && given <= max && (!whole || Number.isInteger(given));
    return fits ? given : refuse(name, `a ${whole ? 'whole ' : ''}number from ${min} to ${max}`);
  };
}

export const flag: Reader<boolean> = (value, name) =>
  typeof value === 'boolean' ? value : refuse(name, 'true or false');

export function oneOf<const Option extends string>(...options: Option[]): Reader<Option> {
  return (value, name) =>
    options.find((option) => option === value) ?? refuse(name, `one of ${options.map((o) => `"${o}"`).join(', ')}`);
}

export const uuid: Reader<string> = (value, name) =>
  typeof value === 'string' && /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/.test(value)
    ? value
    : refuse(name, 'a UUID in lower case');

/** A calendar day that exists, as "YYYY-MM-DD", and that somebody can mean: whatever counts days comes to an end. */
export const day: Reader<string> = (value, name) => {
  const isDay = typeof value === 'string' && /^(19|20|21)\d\d-\d\d-\d\d$/.test(value);
  const date = isDay ? new Date(`${value}T00:00:00Z`) : null;
  return date && !Number.isNaN(date.getTime()) && date.toISOString().startsWith(value as string)
    ? (value as string)
    : refuse(name, 'a date such as "1994-05-17"');
};

export function listOf<T>(reader: Reader<T>, { min = 0, max = 100 } = {}): Reader<T[]> {
  return (value, name) => {
    if (!Array.isArray(value) || value.length < min || value.length > max) {
      return refuse(name, `a list of ${min} to ${max} entries`);
    }
    return value.map((entry) => reader(entry, name));
  };
}

export function distinct<T>(reader: Reader<T[]>): Reader<T[]> {
  return (value, name) => {
    const entries = reader(value, name);
    return new Set(entries).size === entries.length ? entries : refuse(name, 'a list without repeats');
  };
}

/** Takes null as well, and gives `cleared` for it. */
export function nullable<T, Cleared>(reader: Reader<T>, cleared: Cleared): Reader<T | Cleared> {
  return (value, name) => (value === null ? cleared : reader(value, name));
}

/** Takes a missing value as well, and gives `missing` for it. */
export function optional<T, Missing>(reader: Reader<T>, missing: Missing): Reader<T | Missing> {
  return (value, name) => (value === undefined ? missing : reader(value, name));
}

function asRecord(value: unknown, name: string): Record<string, unknown> {
  const record = typeof value === 'object' && value !== null && !Array.isArray(value);
  return record ? (value as Record<string, unknown>) : refuse(name, 'an object');
}

/** Reads all `fields`; what else is sent is ignored. */
export function record<F extends Fields>(fields: F): (value: unknown, name?: string) => Read<F> {
  return (value, name = 'body') => {
    const given = asRecord(value ?? {}, name);
    return Object.fromEntries(Object.entries(fields).map(([key, read]) => [key, read(given[key], key)])) as Read<F>;
  };
}

/** Reads those `fields` that were sent. */
export function changes<F extends Fields>(fields: F): (value: unknown) => Partial<Read<F>> {
  return (value) => {
    const given = asRecord(value ?? {}, 'body');
    const sent = Object.entries(fields).filter(([key]) => given[key] !== undefined);
    return Object.fromEntries(sent.map(([key, read]) => [key, read(given[key], key)])) as Partial<Read<F>>;
  };
}

/** For the requests that may name their fields in either style; camelCase wins. */
export function inCamelCase(body: unknown): Record<string, unknown> {
  const given = asRecord(body ?? {}, 'body');
  const renamed = Object.entries(given).map(([key, value]) => [
    key.replace(/_([a-z])/g, (_, letter: string) => letter.toUpperCase()),
    value,
  ]);
  return { ...Object.fromEntries(renamed), ...given };
}
