import { number, optional, record } from '../../input';

const PAGE_SIZE = 20;

const readQuery = record({ offset: optional(number({ min: 0, max: 1_000_000, whole: true }), 0) });
export const readOffset = (query: unknown) => readQuery(query).offset;

/** A page of `rows`, each turned into a record, and where the next one begins. */
export function sliceFrom<Row, T>(rows: readonly Row[], offset: number, toRecord: (row: Row) => T) {
  const end = offset + PAGE_SIZE;
  return { results: rows.slice(offset, end).map(toRecord), nextOffset: end < rows.length ? end : null };
}
