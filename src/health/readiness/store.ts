/*
 * Holds today's readiness and the earlier nights per account, with two flags that tell a screen
 * whether to wait for a score or give up. Both loads fold their answers into one edited copy,
 * which passes its changes on to the state through `set`. Apart from it, a small note on the
 * device remembers whether the last answer had a score, so that a later start can tell before the
 * server answers.
 */
import { createAccountStore } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { client } from '@/core/api/client';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { localToday, type LocalDate } from '@/core/localDate';
import { logFailure } from '@/core/logFailure';

import { createOwnedCopy } from '../ownedCopy';
import { historyFromAnswer, readinessFromAnswer, type ReadinessScore, type WellnessHistory } from './records';

interface KnownReadiness {
  /** Null until the server has answered, if only as the device keeps it. */
  readiness: ReadinessScore | null;
  history: WellnessHistory | null;
}

interface ReadinessState extends KnownReadiness {
  /** There was a score when the server last told. Until anybody knows, there may well be one. */
  isExpected: boolean;
  /** Today's readiness was asked for in vain. */
  hasFailed: boolean;
}

/** Neither rejects: what is known stays. */
interface ReadinessActions {
  loadReadiness(): Promise<void>;
  loadHistory(): Promise<void>;
}

const nothing: KnownReadiness = { readiness: null, history: null };

const expectation = createOwnedCopy('readinessExpected.v1', 'readinessExpected.owner');

export const useReadinessStore = createAccountStore<ReadinessState, ReadinessActions>(
  { ...nothing, isExpected: true, hasFailed: false },
  ({ get, set }) => {
    // Both loads share this copy, so each `accept` has to spread `known`, or it would drop what
    // the other one brought.
    const copy = createEditedCopy<KnownReadiness>(nothing, set);
    let shownDay: LocalDate | undefined;
    // Kept once set, so that repeated loads read the device's note only once.
    let recalling: Promise<void> | undefined;
    const recall = async () => {
      const kept = await expectation.read();
      // No note leaves the expectation as it is, and a readiness that came in during the read
      // outranks the note.
      if (kept !== null && !get().readiness) set({ isExpected: kept === 'true' });
    };
    const expectLikeToday = () => {
      const { readiness, isExpected } = get();
      if (!readiness) return;
      const hasScore = readiness.score !== null;
      if (hasScore !== isExpected) set({ isExpected: hasScore });
      void expectation.write(String(hasScore));
    };

    /** What the device keeps of another day says nothing about this one. */
    const load = (
      path: string,
      params: { days?: number },
      accept: (known: KnownReadiness, answer: unknown) => KnownReadiness,
    ) =>
      copy.load(
        {
          path,
          params: { ...params, date: localToday() },
          ttlMs: CACHE_TTL.day,
          // The request carries `params` without the date, which serves only to tell one day's
          // kept answer from another's.
          ask: async (): Promise<unknown> => (await client.get(path, { params })).data,
        },
        accept,
      );

    return {
      async loadReadiness() {
        const day = localToday();
        // True at the first call and at the first one on a new day. Yesterday's score goes before
        // the request starts, while the history stays.
        if (shownDay !== day) {
          copy.update((known) => ({ ...known, readiness: null }));
          copy.show();
        }
        shownDay = day;
        set({ hasFailed: false });
        void (recalling ??= recall());
        try {
          // A call begun at 23:59 may be answered after another at 00:01 has moved `shownDay` on;
          // its answer is then ignored.
          const { fetched, servedCache } = await load('/api/wellness/readiness/', {}, (known, answer) =>
            shownDay === day ? { ...known, readiness: readinessFromAnswer(answer) } : known,
          );
          // An answer from the device is enough not to count as a failure.
          set({ hasFailed: !fetched && !servedCache });
          expectLikeToday();
        } catch (error) {
          set({ hasFailed: true });
          logFailure('The readiness could not be loaded', error);
        }
      },

      async loadHistory() {
        try {
          await load('/api/wellness/history/', { days: 30 }, (known, answer) => ({
            ...known,
            history: historyFromAnswer(answer),
          }));
        } catch (error) {
          logFailure('Earlier nights could not be loaded', error);
        }
      },
    };
  },
);
