import { CACHE_TTL, cacheKeyForRequest } from '@/core/cache/jsonCache';
import { keep, readKept } from '@/core/cache/readThrough';
import { client } from '@/core/client';
import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';
import { extractResults } from '@/core/paging';

import { withListed } from './known';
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
/** Runs reach the server late, from a watch for example. */
const OVERLAP_DAYS = 14;
const WHOLE_EVERY_DAYS = 7;

export const yearKey = (): string => cacheKeyForRequest(RUNS, { days: YEAR_DAYS });
export const daysAgo = (days: number): LocalDate => addDaysIso(localToday(), -days);

/** On a new phone they stand there while the rest of the year is still on its way. */
export const NEWEST_DAYS = 28;

export const askFor = async (days: number): Promise<Run[]> =>
  extractResults((await client.get(RUNS, { params: { days } })).data).map(normalizeRun);

/**
 * The runs of the last year. Of those that the device keeps, only the newest are asked for, unless `isWhole`. Where it
 * keeps none, `showNewest` comes first.
 */
export async function askForYear(isWhole: boolean, showNewest: () => Promise<void>): Promise<KeptYear> {
  const key = yearKey();
  await changes;
  const entry = await readKept<Partial<KeptYear>>(key);
  if (!entry) await showNewest();
  const { askedOn = '', wholeOn = '' } = entry?.value ?? {};
  const kept = extractResults(entry?.value).map(normalizeRun);
  const today = localToday();
  const isFresh = wholeOn > daysAgo(WHOLE_EVERY_DAYS) && askedOn <= today;
  if (isWhole || !isFresh) {
    return { results: withListed(kept, await askFor(YEAR_DAYS), ''), askedOn: today, wholeOn: today };
  }
  const since = addDaysIso(askedOn, -OVERLAP_DAYS);
  const days = Math.round((Date.parse(today) - Date.parse(since)) / CACHE_TTL.day);
  const results = withListed(kept, await askFor(days), since).filter(({ date }) => date >= daysAgo(YEAR_DAYS));
  return { results, askedOn: today, wholeOn };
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
