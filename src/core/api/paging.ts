import { BASE_URL } from './address';
import { read } from './fields';

/** A list answer of the server: a bare list, or one page of it. */
export type PagedResponse<Item = unknown> =
  Item[] | { results?: Item[] | null; next?: string | null; count?: number | null };

// Answers come from outside, so none of the readers trusts the type that a caller gives.
const fieldOf = (response: unknown, name: string): unknown =>
  typeof response === 'object' && response !== null ? (response as Record<string, unknown>)[name] : undefined;

export function extractResults<Item>(response: PagedResponse<Item> | null | undefined): Item[];
export function extractResults(response: unknown): unknown[];
export function extractResults(response: unknown): unknown[] {
  const results = Array.isArray(response) ? response : fieldOf(response, 'results');
  return Array.isArray(results) ? results : [];
}

/** Each record of a list answer, without those that `toItem` gives nothing for. */
export const eachOf = <Item>(answer: unknown, toItem: (record: object) => Item | null | undefined): Item[] =>
  read({ records: extractResults(answer) }).list('records', toItem);

/**
 * The address of the next page; null after the last one. A server behind a proxy often calls itself "http:", where a phone
 * may not send anything.
 */
export function extractNext(response: unknown): string | null {
  const next = fieldOf(response, 'next');
  if (typeof next !== 'string' || next === '') return null;
  return BASE_URL.startsWith('https:') ? next.replace(/^http:/i, 'https:') : next;
}

/** How many items there are over all pages. */
export function extractCount(response: unknown, fallback?: number | null): number {
  const count = Number(fieldOf(response, 'count'));
  return Number.isFinite(count) && count >= 0 ? count : (fallback ?? extractResults(response).length);
}
