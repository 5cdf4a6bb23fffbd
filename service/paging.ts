import type { FastifyRequest } from 'fastify';

import { number, optional, record } from './input';

export interface Page<T> {
  results: T[];
  /** Where the rest is, as an absolute address; null on the last page. */
  next: string | null;
  count: number;
}

const readPaging = record({
  page_size: optional(number({ min: 1, max: 100, whole: true }), undefined),
  remaining: optional(number({ min: 0, max: Number.MAX_SAFE_INTEGER, whole: true }), undefined),
});

/** A path of this service as others must name it. */
export const addressAt = (request: FastifyRequest, path: string) =>
  new URL(path, `${request.protocol}://${request.host}`);

/**
 * The page of `rows` that the request asks for, each row turned into a record. The next address counts what remains
 * at the end: rows that come in on top meanwhile then repeat nothing.
 */
export function page<Row, T>(request: FastifyRequest, rows: Row[], toRecord: (row: Row) => T, usualSize = 20): Page<T> {
  const { page_size: size = usualSize, remaining = rows.length } = readPaging(request.query);
  const start = Math.max(0, rows.length - remaining);
  const rest = rows.length - start - size;

  const next = addressAt(request, request.url);
  next.searchParams.set('remaining', String(rest));
  return {
    results: rows.slice(start, start + size).map(toRecord),
    next: rest > 0 ? next.href : null,
    count: rows.length,
  };
}
