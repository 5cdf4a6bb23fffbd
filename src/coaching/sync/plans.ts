import type { AccountStoreAccess } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { findMade, saysAll } from '@/core/api/findMade';
import { read } from '@/core/api/fields';
import { eachOf } from '@/core/api/paging';
import { persist } from '@/core/api/persist';
import { findMadeWorkout } from '@/exercises/findMadeWorkout';

import { planDayFrom, planExerciseFrom, planFrom, type CoachingPlan, type PlanDay } from '../planRecords';
import type { AnswersSync } from './answers';
import { keepExercises, searchExercises } from './searchExercises';
import { PATIENCE } from './sources';
import type { CoachingStore, PlanActions } from './types';

const PLANS_PATH = '/api/coaching/plans/';
const planPath = (planId: string) => `${PLANS_PATH}${encodeURIComponent(planId)}/`;
const daysPath = (planId: string) => `${planPath(planId)}days/`;

type Plans = readonly CoachingPlan[];

/** It may be there already: an earlier try has made it, and the list was loaded since. */
const withMade = <Item extends { id: string }>(items: readonly Item[], made: Item): readonly Item[] => [
  ...items.filter(({ id }) => id !== made.id),
  made,
];

const changeDays =
  (planId: string, change: (days: readonly PlanDay[]) => readonly PlanDay[]) =>
  (plans: Plans): Plans =>
    plans.map((plan) => (plan.id === planId ? { ...plan, days: change(plan.days) } : plan));

const inOrder = (days: readonly PlanDay[]): PlanDay[] =>
  [...days].sort((a, b) => a.weekNumber - b.weekNumber || a.dayNumber - b.dayNumber);

/** The plans that the viewer writes for others, and the one that somebody wrote for them. */
export function createPlans({ get }: AccountStoreAccess<CoachingStore>, { write, loadPart }: AnswersSync): PlanActions {
  const once = createOnce(PLANS_PATH);

  const loadPlanDays = (planId: string) =>
    loadPart({ path: daysPath(planId) }, 'plans', (saved, answer) => ({
      ...saved,
      myPlans: changeDays(planId, () => eachOf(answer, planDayFrom))(saved.myPlans),
    }));
  /** What was saved is saved, whether or not the days can be read afterwards. */
  const refreshDays = (planId: string) => void loadPlanDays(planId).catch(() => {});

  return {
    loadPlanDays,

    createPlan: (title, description, durationWeeks) => {
      const body = { title, description, duration_weeks: durationWeeks };
      return write({
        subject: 'plans',
        send: async () => {
          const { data } = await once(
            body,
            (options) => client.post<object>(PLANS_PATH, body, { ...options, ...PATIENCE }),
            (since, before) => findMade(since, { path: PLANS_PATH, before, isIt: saysAll(body) }),
            // Another client's plan may be called the same.
            () => get().myPlans.map(({ id }) => id),
          );
          return planFrom(data);
        },
        changes: (made) => ({ myPlans: (plans) => [made, ...plans.filter(({ id }) => id !== made.id)] }),
      });
    },

    async assignPlan(planId, clientId) {
      const assignment = { client_id: clientId, start_date: null };
      await persist(() => client.post(`${planPath(planId)}assign/`, assignment, PATIENCE));
    },

    async addPlanDay(planId, day) {
      await write({
        subject: 'plans',
        send: async () => {
          const path = daysPath(planId);
          const { data } = await once(
            [path, day],
            (options) => client.post<object>(path, day, { ...options, ...PATIENCE }),
            (since) => findMade(since, { path, isIt: saysAll(day) }),
          );
          return planDayFrom({ ...day, ...data });
        },
        changes: (made) => ({ myPlans: changeDays(planId, (days) => inOrder(withMade(days, made))) }),
      });
      refreshDays(planId);
    },

    async addPlanExercise(planId, dayId, exercise, { order, ...targets }) {
      const path = `${daysPath(planId)}${encodeURIComponent(dayId)}/exercises/`;
      const exercisesNow = (days: readonly PlanDay[]) => days.find(({ id }) => id === dayId)?.exercises ?? [];
      await write({
        subject: 'plans',
        send: async () => {
          const { data } = await once(
            // Its place is another one once the list has shown what an earlier try has made.
            [path, exercise.id, targets],
            (options) =>
              client.post<object>(path, { exercise: exercise.id, order, ...targets }, { ...options, ...PATIENCE }),
            async (_, before) => {
              const { data: days } = await client.get(daysPath(planId), PATIENCE);
              const found = exercisesNow(eachOf(days, planDayFrom)).find(
                ({ id, exerciseDetail }) => !before.includes(id) && exerciseDetail.name === exercise.name,
              );
              return found && { status: 200, data: found };
            },
            () => exercisesNow(get().myPlans.find(({ id }) => id === planId)?.days ?? []).map(({ id }) => id),
          );
          return planExerciseFrom({ exerciseDetail: exercise, ...targets, ...data });
        },
        changes: (made) => ({
          myPlans: changeDays(planId, (days) =>
            days.map((day) => (day.id === dayId ? { ...day, exercises: withMade(day.exercises, made) } : day)),
          ),
        }),
      });
      refreshDays(planId);
    },

    searchExercises,
    keepExercises,

    async logPlanDay(dayId) {
      const path = `/api/coaching/plan-days/${encodeURIComponent(dayId)}/log/`;
      const day = get().activePlan?.planDetail.days.find(({ id }) => id === dayId);
      const { data } = await once(
        path,
        (options) => client.post<object>(path, undefined, { ...options, ...PATIENCE }),
        async (since) => day && findMadeWorkout(since, { title: day.name, exercises: day.exercises }),
      );
      return read(data).text('workoutId');
    },
  };
}
