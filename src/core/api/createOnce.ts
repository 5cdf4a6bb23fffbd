import { CACHE_TTL, cacheKeyForRequest, deleteJsonCache, isCacheEntryStale } from '../cache/jsonCache';
import { keep, readKept } from '../cache/readThrough';
import { secureRandomUuid } from '../installation';
import { ApiRequestError, mayHaveArrived } from './apiRequest';
import { persist } from './persist';

/** Options for `client.post`. */
interface Repeatable {
  idempotencyKey: string;
}

interface FirstTry {
  key: string;
  /** When the create was first sent. */
  since: number;
  /** Ids of the records that were there by then. */
  before: readonly string[];
}

interface Tries extends FirstTry {
  /** One of the tries may have arrived, though its answer got lost. */
  isUnsure: boolean;
  running?: Promise<unknown>;
}

/**
 * For creates that aren't queued. When one fails, nobody knows whether it has arrived: the next try with the same
 * `content` carries the same key, by which some servers know it and answer with what they made the first time. For others
 * `find` looks first, see `findMade`. Where the same thing may be wanted twice, `idsNow` tells it from what was there before
 * the first try. With `find` it also tries again by itself when only an answer got lost.
 *
 *     const once = createOnce();
 *     const { data } = await once({ title }, (options) => client.post('/api/notes/', { title }, options));
 *
 * Keep the function where the content is kept, in a store's actions for example. Two tries at the same time are one. A form
 * comes back after the app was closed in the middle of its save: say its `place` on the server, and the device keeps what was
 * tried as well.
 */
export function createOnce(place?: string) {
  const tries = new Map<string, Tries>();

  /** Takes up what an earlier run of the app has tried. After a day the same thing may be wanted once more. */
  const recall = async (keptAs: string, known: Tries) => {
    const { key, since, before } = known;
    const kept = await readKept<FirstTry>(keptAs);
    if (kept && !isCacheEntryStale(kept.expiresAt, Date.now())) Object.assign(known, kept.value, { isUnsure: true });
    else keep(keptAs, { key, since, before } satisfies FirstTry, CACHE_TTL.day);
  };

  return async <Answer>(
    content: unknown,
    send: (options: Repeatable) => Promise<Answer>,
    find?: (since: number, before: readonly string[]) => Promise<Answer | undefined>,
    idsNow: () => readonly string[] = () => [],
  ): Promise<Answer> => {
    const name = JSON.stringify(content);
    const keptAs = place && cacheKeyForRequest(place, { made: name });
    const isFirst = !tries.has(name);
    const known: Tries = tries.get(name) ?? {
      key: secureRandomUuid(),
      since: Date.now(),
      before: idsNow(),
      isUnsure: false,
    };
    tries.set(name, known);
    const begin = async () => {
      const found = known.isUnsure ? await find?.(known.since, known.before) : undefined;
      try {
        return found ?? (await send({ idempotencyKey: known.key }));
      } catch (error) {
        known.isUnsure ||= mayHaveArrived(error);
        throw error;
      }
    };
    const work = async () => {
      if (keptAs && isFirst) await recall(keptAs, known);
      return find ? persist(begin) : begin();
    };
    const forget = () => {
      tries.delete(name);
      if (keptAs) deleteJsonCache(keptAs).catch(() => {});
    };
    known.running ??= work().then(
      (answer) => {
        forget();
        return answer;
      },
      (error: unknown) => {
        known.running = undefined;
        // Refused, it isn't there: what looks like it later is something else.
        if (error instanceof ApiRequestError && !known.isUnsure) forget();
        throw error;
      },
    );
    return known.running as Promise<Answer>;
  };
}
