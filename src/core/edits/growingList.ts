import { eachOf, extractNext } from '../api/paging';
import { logFailure } from '../logFailure';
import { reuseEqual } from '../reuseEqual';

/** A part of a list, as the server gives it. */
export interface Page<Item, Next = string> {
  items: readonly Item[];
  /** Where the next page begins; null after the last one. */
  next: Next | null;
}

/** The part of a list that is on the phone: its first page, and those that somebody has scrolled to. */
export interface GrowingList<Item, Next = string> extends Page<Item, Next> {
  /** The next page is on its way. */
  isLoadingMore: boolean;
  /** It was asked for and didn't come. So this is not the list's end. */
  hasFailedMore: boolean;
}

/** Before the first page. */
export const noItems = { items: [], next: null, isLoadingMore: false, hasFailedMore: false } as const;

/** For records that go by their `id`. */
export const idOf = ({ id }: { id: string | number }): string => String(id);

/** A page whose answer names the next one's address. */
export const pageOf = <Item>(answer: unknown, toItem: (record: object) => Item): Page<Item> => ({
  items: eachOf(answer, toItem),
  next: extractNext(answer),
});

/** What comes again is renewed in its place, and everything else follows at the end. */
export function joined<Item extends object>(
  known: readonly Item[],
  incoming: readonly Item[],
  keyOf: (item: Item) => string,
): readonly Item[] {
  const all = new Map(known.map((item) => [keyOf(item), item]));
  for (const item of incoming) all.set(keyOf(item), { ...all.get(keyOf(item)), ...item });
  return reuseEqual<readonly Item[]>(known, [...all.values()]);
}

export const mergeById = <Item extends { id: string | number }>(known: readonly Item[], incoming: readonly Item[]) =>
  joined(known, incoming, idOf);

/** Where the fresh page meets the list, what was loaded below it stays, so that nobody loses their place. */
export function withFirstPage<Item extends object, Next, List extends GrowingList<Item, Next>>(
  list: List,
  page: Page<Item, Next>,
  keyOf: (item: Item) => string,
): List {
  const places = new Map(list.items.map((item, place) => [keyOf(item), place]));
  const fresh = joined([], page.items, keyOf);
  const last = fresh.findLast((item) => places.has(keyOf(item)));
  const isFresh = new Set(fresh.map(keyOf));
  const below =
    last === undefined || page.next === null
      ? []
      : list.items.slice(places.get(keyOf(last))! + 1).filter((item) => !isFresh.has(keyOf(item)));
  const next = below.length > 0 ? list.next : page.next;
  return {
    ...list,
    items: reuseEqual<readonly Item[]>(list.items, [...fresh, ...below]),
    next,
    // Where the list has begun anew, nobody has asked for its next page yet.
    hasFailedMore: list.hasFailedMore && next !== null && next === list.next,
  };
}

/** `begin` is where the page was asked for: a list that has begun anew meanwhile goes on elsewhere. */
export const withNextPage = <Item extends object, Next, List extends GrowingList<Item, Next>>(
  list: List,
  page: Page<Item, Next>,
  begin: Next | null,
  keyOf: (item: Item) => string,
): List => (list.next === begin ? { ...list, items: joined(list.items, page.items, keyOf), next: page.next } : list);

type Progress = Pick<GrowingList<unknown>, 'isLoadingMore' | 'hasFailedMore'>;

interface NextPageRequest<Item, Next> {
  /** The list as it is at that moment. */
  list(): GrowingList<Item, Next>;
  show(progress: Progress): void;
  /** Brings the page that begins there into the list. */
  load(begin: Next): Promise<unknown>;
  /** For the log. */
  failure: string;
}

/** Asks for the next page, one at a time. Never rejects: the list says what has failed, and can be asked for it again. */
export async function loadNextPage<Item, Next>(request: NextPageRequest<Item, Next>): Promise<void> {
  const { list, show, load, failure } = request;
  if (list().isLoadingMore || list().next === null) return;
  show({ isLoadingMore: true, hasFailedMore: false });
  let hasFailedMore = false;
  try {
    let isFurther = true;
    while (isFurther) {
      const { items, next } = list();
      await load(next!);
      // A page of what is all here already doesn't move the list, so nobody would ask for the next one.
      isFurther = list().items.length === items.length && list().next !== null && list().next !== next;
    }
  } catch (error) {
    logFailure(failure, error);
    hasFailedMore = true;
  }
  show({ isLoadingMore: false, hasFailedMore });
}
