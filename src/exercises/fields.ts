/** A record as the server sends it, whose keys come in camelCase or snake_case, or as the app keeps it. */
export type Fields = object | null | undefined;

/** The first of the keys that holds anything. */
export const firstOf = (record: Fields, ...keys: string[]): unknown =>
  keys.map((key) => (record as Record<string, unknown> | null | undefined)?.[key]).find((value) => value != null);

/** The first of the keys that holds a text that isn't empty; numbers count as texts. */
export function firstTextOf(record: Fields, ...keys: string[]): string | null {
  for (const key of keys) {
    const value = firstOf(record, key);
    if (typeof value === 'number' || (typeof value === 'string' && value !== '')) return String(value);
  }
  return null;
}
