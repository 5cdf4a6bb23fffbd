import { CACHE_TTL, cacheKeyForRequest } from '@/core/cache/jsonCache';
import { keep, readKept } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';
import { extractResults } from '@/core/api/paging';

import { withArrived, withListed } from './known';
import { normalizeRun, type Run } from './records';
import { RUNS } from './unsaved/sendRun';

/** What the device keeps of the last year, so that not every new run loads all the others again. */
interface KeptYear {
  results: Run[];
  /** The day on which the server was last asked for new ones. */
  askedOn: LocalDate;
  /** The same for all of them: what was changed or deleted elsewhere shows then. */
  wholeOn: LocalDate;
}

export const YEAR_DAYS = 365;
const WHOLE_EVERY_DAYS = 7;
/**
 * Far more than since all were asked for: runs reach the server late. With a day to spare it is also how far back a
 * watch is read each time (`src/health/sync/`).
 */
export const NEWEST_DAYS = 31;

export const yearKey = (): string => cacheKeyForRequest(RUNS, { days: YEAR_DAYS });
export const daysAgo = (days: number): LocalDate => addDaysIso(localToday(), -days);

/** Lists need no whole ways. A server that doesn't know the wish sends them all the same. */
export const askForList = async (days?: number): Promise<unknown> =>
  (await client.get(RUNS, { params: { days, route: 'outline' } })).data;

export const askFor = async (days: number): Promise<Run[]> => extractResults(await askForList(days)).map(normalizeRun);

/**
 * The runs of the last year. `askForNewest` shows the latest as soon as they come: on a new phone the database itself is
 * still on its way. With the others that the device keeps they make up the year, unless it has to be whole.
 */
export async function askForYear(isWhole: boolean, askForNewest: () => Promise<Run[]>): Promise<KeptYear> {
  const key = yearKey();
  const before = arrived.length;
  const withAllArrived = (runs: Run[]) =>
    arrived.slice(before).reduce((all, one) => (one.key === key ? withArrived(all, one.run) : all), runs);
  const readEntry = async () => {
    await changes;
    return readKept<Partial<KeptYear>>(key);
  };
  const [entry, newest] = await Promise.all([readEntry(), isWhole ? [] : askForNewest()]);
  const { askedOn = '', wholeOn = '' } = entry?.value ?? {};
  const kept = extractResults(entry?.value).map(normalizeRun);
  const today = localToday();
  const isFresh = wholeOn > daysAgo(WHOLE_EVERY_DAYS) && askedOn <= today;
  if (isWhole || !isFresh) {
    return { results: withAllArrived(withListed(kept, await askFor(YEAR_DAYS), '')), askedOn: today, wholeOn: today };
  }
  const results = withListed(kept, newest, daysAgo(NEWEST_DAYS)).filter(({ date }) => date >= daysAgo(YEAR_DAYS));
  return { results: withAllArrived(results), askedOn: today, wholeOn };
}

/** What the queue has saved since the app started, for whomever. A list that was asked for before may lack it. */
const arrived: { key: string; run: Run }[] = [];

export function keepArrivedRun(key: string, run: Run): void {
  arrived.push({ key, run });
  changeKeptYear(key, (runs) => withArrived(runs, run));
}

/** Nobody waits for the device, except for who reads from it next. */
let changes: Promise<void> = Promise.resolve();

/** A write corrects the answer that it concerns. Take the key from `yearKey` before the request leaves. */
export function changeKeptYear(key: string, change: (runs: Run[]) => Run[]): void {
  changes = changes.then(async () => {
    const entry = await readKept<KeptYear>(key);
    if (!entry?.value.wholeOn) return;
    keep(key, { ...entry.value, results: change(extractResults(entry.value).map(normalizeRun)) }, CACHE_TTL.day);
  });
}
