const snakeCase = (name: string): string => name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);

interface FieldReader {
  /** Whatever the field holds; undefined when it is missing or null. */
  value(name: string): unknown;
  /** Numbers count as texts, since ids come as both. */
  text(name: string): string;
  text<Missing>(name: string, missing: Missing): string | Missing;
  /** Texts that are numbers count as such. */
  number(name: string): number;
  number<Missing>(name: string, missing: Missing): number | Missing;
  flag(name: string, missing?: boolean): boolean;
  /** A list of plain numbers. */
  numbers(name: string): number[];
  /** A list of records, without those that `toItem` gives nothing for. */
  list<Item>(name: string, toItem: (record: object, index: number) => Item | null | undefined): Item[];
}

/** Decimals come as texts from some servers. */
function toNumber(found: unknown): number | undefined {
  const number = typeof found === 'string' && found.trim() !== '' ? Number(found) : found;
  return Number.isFinite(number) ? (number as number) : undefined;
}

/**
 * Reads a record as the server sends it: each field by its name in the app, else by the same name in snake_case. What is
 * missing or of another type becomes an empty text, 0, false or an empty list, unless told otherwise.
 *
 *     const { text, number, flag } = read(answer);
 *     return { id: text('id'), likeCount: number('likeCount'), paceSPerKm: number('paceSPerKm', null) };
 */
export function read(answer: unknown): FieldReader {
  const fields = Object(answer) as Record<string, unknown>;
  const value = (name: string) => fields[name] ?? fields[snakeCase(name)] ?? undefined;
  return {
    value,
    // Whoever wants undefined for what is missing says so, which isn't the same as saying nothing.
    text(name: string, ...missing: unknown[]) {
      const found = value(name);
      if (typeof found === 'string' || typeof found === 'number') return String(found);
      return (missing.length > 0 ? missing[0] : '') as string;
    },
    number(name: string, ...missing: unknown[]) {
      return toNumber(value(name)) ?? ((missing.length > 0 ? missing[0] : 0) as number);
    },
    numbers(name) {
      return [value(name) ?? []].flat().flatMap((item) => toNumber(item) ?? []);
    },
    flag(name, missing = false) {
      const found = value(name);
      return typeof found === 'boolean' ? found : missing;
    },
    list(name, toItem) {
      const found = value(name);
      if (!Array.isArray(found)) return [];
      return found.flatMap((item: unknown, index) =>
        typeof item === 'object' && item !== null ? (toItem(item, index) ?? []) : [],
      );
    },
  };
}
