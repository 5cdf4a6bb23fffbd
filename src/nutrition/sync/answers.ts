import type { AccountStoreAccess } from '@/core/accountStore';
import { stopOthers } from '@/core/api/client';
import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { changeKept as changeKeptAnswer, keep } from '@/core/cache/readThrough';
import { createEditedCopy } from '@/core/edits/editedCopy';
import type { ActionLayer } from '@/core/queue/defineAction';

import type { Answers, NutritionStore } from './types';

export const noAnswers: Answers = {
  goal: null,
  coaching: null,
  review: null,
  weights: [],
  slots: [],
  savedMeals: [],
  templates: [],
  recipes: [],
  known: {},
};

export type Answered = Partial<Omit<Answers, 'known'>>;

interface Reading {
  path: string;
  params?: Record<string, string | number>;
  /** What it is about: it is asked for again after a write that overtook it. */
  subject: string;
  ttlMs?: number;
}

const isEqual = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

function withAnswered(saved: Answers, answered: Answered): Answers {
  // What is as it was stays the same object, so that no screen draws it anew.
  const changed = Object.entries(answered).filter(([name, value]) => !isEqual(saved[name as keyof Answers], value));
  const known = Object.fromEntries(Object.keys(answered).map((name) => [name, true]));
  return { ...saved, ...Object.fromEntries(changed), known: { ...saved.known, ...known } };
}

/** Reads what the server answers as a whole, and writes it at once: these changes show when they are done. */
export function createAnswers(
  { set, isCurrent }: AccountStoreAccess<NutritionStore>,
  actions: readonly ActionLayer<Answers>[],
) {
  const copy = createEditedCopy(noAnswers, set, { isCurrent, actions });

  return {
    async load<Answer>({ path, params, subject, ttlMs }: Reading, toAnswered: (answer: Answer) => Answered) {
      await copy.load<Answer>({ path, params, subject, ttlMs }, (saved, answer) =>
        withAnswered(saved, toAnswered(answer)),
      );
    },

    /**
     * One write of a subject waits for the other. Rejects with what the server said, and changes nothing then. What
     * shall show before there is an answer is said by `meanwhile`.
     */
    write: <Answer>(
      subject: string,
      send: () => Promise<Answer>,
      change: (saved: Answers, answer: Answer) => Partial<Answers>,
      meanwhile: (shown: Answers) => Partial<Answers> = () => ({}),
    ): Promise<Answer> =>
      copy.edit<Answer>({
        subject,
        change: (shown) => ({ ...shown, ...meanwhile(shown) }),
        save: async () => {
          const answer = await send();
          // The device would keep it for whoever has signed in meanwhile.
          stopOthers(isCurrent);
          return answer;
        },
        accept: (saved, answer) => ({ ...saved, ...change(saved, answer) }),
      }),
  };
}

export type AnswersSync = ReturnType<typeof createAnswers>;

/** After a write: without reception the next read shows the kept answer. */
export const keepAnswer = (path: string, answer: unknown, params?: object): void =>
  keep(cacheKeyForRequest(path, params), answer, CACHE_TTL.long);

/** For a kept answer that a write concerns only in part. */
export const changeKept = <Answer>(path: string, change: (answer: Answer) => Answer): Promise<void> =>
  changeKeptAnswer(cacheKeyForRequest(path), change, CACHE_TTL.long);
