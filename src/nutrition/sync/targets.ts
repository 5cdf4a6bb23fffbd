import type { AccountStoreAccess } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { client } from '@/core/api/client';
import { persist } from '@/core/api/persist';

import { goalFrom } from '../goalRecords';
import { sharingFrom } from '../coachRecords';
import { changeKept, keepAnswer, type AnswersSync } from './answers';
import type { CoachingAnswer } from './coach';
import { COACHING_PATH, GOALS_PATH } from './paths';
import type { NutritionStore, TargetActions } from './types';

const SHARING_PATH = '/api/coaching/sharing/nutrition/';

export function createTargets(
  { get, isCurrent }: AccountStoreAccess<NutritionStore>,
  { load, write }: AnswersSync,
): TargetActions {
  const fetchGoal = () =>
    load({ path: GOALS_PATH, subject: 'goal', ttlMs: CACHE_TTL.long }, (answer) => ({ goal: goalFrom(answer) }));

  return {
    fetchGoal,

    async updateGoal(fields) {
      const answer = await write(
        'goal',
        async () => (await persist(() => client.post<object | object[]>(GOALS_PATH, fields))).data,
        ({ coaching, known }, answered) => {
          const goal = goalFrom(answered);
          return { goal, coaching: coaching && goal && { ...coaching, goal }, known: { ...known, goal: true } };
        },
      );
      if (isCurrent()) void get().renewTargets();
      keepAnswer(GOALS_PATH, answer);
      // The coach's answer tells the goal too.
      const goal = [answer].flat()[0];
      await changeKept<CoachingAnswer>(COACHING_PATH, (kept) => ({ ...kept, goal: { ...kept.goal, ...goal } }));
    },

    async recalculateGoal() {
      await write(
        'goal',
        () => persist(() => client.post(`${GOALS_PATH}recalculate/`)),
        () => ({}),
      );
      if (isCurrent()) void get().renewTargets();
      await fetchGoal();
    },

    fetchSharing: async () => sharingFrom((await client.get(SHARING_PATH)).data),
    setSharing: async (share) => void (await persist(() => client.post(SHARING_PATH, { share }))),
  };
}
