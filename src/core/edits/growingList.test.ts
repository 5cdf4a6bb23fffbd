/*
 * Checks how a list that is loaded page by page takes in a renewed first page and further pages,
 * and how the next one is asked for. Each item is a single letter, so a list reads as a word, and
 * `next` marks where the following page begins, or is null at the end. The merging functions are
 * tried on plain values first; the last group then joins `withNextPage` and `loadNextPage` over a
 * list that changes while pages load.
 */
import { idOf, loadNextPage, noItems, withFirstPage, withNextPage, type GrowingList, type Page } from './growingList';

interface Letter {
  id: string;
  read?: boolean;
}
const letters = (ids: string): Letter[] => [...ids].map((id) => ({ id }));
const page = (ids: string, next: string | null): Page<Letter> => ({ items: letters(ids), next });
const known = (ids: string, next: string | null): GrowingList<Letter> => ({ ...noItems, ...page(ids, next) });
const shown = ({ items, next }: GrowingList<Letter>) => [items.map(idOf).join(''), next];

describe('the first page anew', () => {
  // Where the fresh page meets the known list, the loaded rest stays and so does its own `next`:
  // "abc" over "cdefgh" goes on at 8, not at 3. Where they share nothing, items may be missing in
  // between, so the list begins anew with the page's `next`. A page whose `next` is null is the
  // whole list, and what lay below it goes.
  it.each([
    ['the first one of all', known('', null), page('abc', '3'), 'abc', '3'],
    ['with new ones', known('cdefgh', '8'), page('abc', '3'), 'abcdefgh', '8'],
    ['with one that has moved to the top', known('abcdef', '6'), page('eab', '3'), 'eabcdf', '6'],
    ['with one at its end that was not there', known('abcdef', '6'), page('abx', '3'), 'abxcdef', '6'],
    ['below which all had been loaded', known('bcdef', null), page('abc', '3'), 'abcdef', null],
    ['that is all there is', known('abcdef', '6'), page('ab', null), 'ab', null],
    ['too new to meet the list', known('abcdef', '6'), page('xyz', '3'), 'xyz', '3'],
    ['that repeats itself', known('', null), page('aba', '3'), 'ab', '3'],
  ])('%s', (_, list, fresh, ids, next) => {
    expect(shown(withFirstPage(list, fresh, idOf))).toEqual([ids, next]);
  });

  it('keeps what says the same, and drops the failure of a page that is no more', () => {
    const list = { ...known('abcd', '4'), hasFailedMore: true };
    const same = withFirstPage(list, page('ab', '2'), idOf);
    // `page` builds new objects, so the same array can only come back if the items are compared by
    // what they say.
    expect(same.items).toBe(list.items);
    expect(same.hasFailedMore).toBe(true);
    // The failure belonged to the page at 4. Once the list ends or begins anew, that page is no
    // longer the next one, and the failure goes with it.
    expect(withFirstPage(list, page('ab', null), idOf).hasFailedMore).toBe(false);
    expect(withFirstPage(list, page('xy', '2'), idOf).hasFailedMore).toBe(false);
  });
});

it('renews in its place what comes again with the next page', () => {
  const list = known('abc', '3');
  // The '3' is where this page was asked to begin, and it has to match the list's `next` for the
  // page to be taken in.
  const next = withNextPage(list, { items: [{ id: 'c', read: true }, { id: 'd' }], next: '5' }, '3', idOf);
  expect(next).toMatchObject({ items: [{ id: 'a' }, { id: 'b' }, { id: 'c', read: true }, { id: 'd' }], next: '5' });
  expect(next.items[0]).toBe(list.items[0]);
  // The list has begun anew while this page was on its way.
  expect(withNextPage(list, page('xyz', '9'), '6', idOf)).toBe(list);
});

describe('asking for the next page', () => {
  function start(pages: Record<string, () => Promise<Page<Letter>>>) {
    jest.spyOn(console, 'error').mockImplementation(() => {});
    const now = { list: known('abc', '3') };
    const asked: string[] = [];
    const loadMore = () =>
      loadNextPage({
        // Read through a function, because `load` and `show` put a new object in `now.list` each
        // time.
        list: () => now.list,
        show: (progress) => (now.list = { ...now.list, ...progress }),
        async load(begin) {
          asked.push(begin);
          now.list = withNextPage(now.list, await pages[begin]!(), begin, idOf);
        },
        failure: 'No page',
      });
    return { now, asked, loadMore };
  }

  it('asks for one at a time, and goes on where a page brings nothing new', async () => {
    const { now, asked, loadMore } = start({
      3: async () => page('bc', '5'),
      5: async () => page('de', '7'),
      7: async () => page('f', null),
    });
    // The second call sends nothing of its own. The page at 3 holds only b and c, which are known,
    // so the same call goes on to 5 and ends there with d and e.
    const both = [loadMore(), loadMore()];
    expect(now.list.isLoadingMore).toBe(true);
    await Promise.all(both);
    expect(shown(now.list)).toEqual(['abcde', '7']);
    await loadMore();
    // Nothing is left after f, so this call asks for nothing, as `asked` shows.
    await loadMore();
    expect(now.list).toMatchObject({ next: null, isLoadingMore: false, hasFailedMore: false });
    expect(asked).toEqual(['3', '5', '7']);
  });

  it('says what has failed until the next try', async () => {
    let answer = async (): Promise<Page<Letter>> => Promise.reject(new Error('500'));
    // Looks `answer` up at each call, so that the second try gets the one set later.
    const { now, loadMore } = start({ 3: () => answer() });
    // Resolves although the page fails: the failure is told in the list alone, and `next` stays at
    // 3 for the following try.
    await loadMore();
    expect(now.list).toMatchObject({ next: '3', isLoadingMore: false, hasFailedMore: true });
    answer = async () => page('d', null);
    await loadMore();
    expect(now.list).toMatchObject({ next: null, hasFailedMore: false });
  });
});
