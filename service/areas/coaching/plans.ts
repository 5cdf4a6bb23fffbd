/*
 * Holds the tables for plans, their days and their assignments, and the lookups and answer shapes
 * built on them. A plan's days point to it by planId and carry their exercises along, while
 * assignments tie plans to clients. For a client, the way leads from the last assignment to the
 * plan and on to its days. Ids are strings in the tables and numbers in the answers.
 */
import type { Data } from '../../data';
import { exercises, exerciseUses } from '../exercises/records';
import { people, type Person } from '../people/records';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';

export interface CoachingPlan {
  id: string;
  coachId: number;
  title: string;
  description: string;
  durationWeeks: number;
}

/** One of the plan's trainings. There is one for each week and day. */
export interface PlanDay {
  id: string;
  planId: string;
  weekNumber: number;
  dayNumber: number;
  name: string;
  notes: string;
  exercises: PlanExercise[];
}

export interface PlanExercise {
  /** Its number in the day. */
  id: string;
  exerciseId: string;
  sets: number;
  reps: number;
  weightKg: number;
  restSec: number;
  notes: string;
}

interface PlanAssignment {
  id: string;
  planId: string;
  clientId: number;
  startDate: string | null;
}

export const coachingPlans = defineTable<CoachingPlan>('coachingPlans', String);
export const planDays = defineTable<PlanDay>('planDays', String);
export const planAssignments = defineTable<PlanAssignment>('planAssignments', String);

// A plan counts as one workout of its coach.
exerciseUses.push((data, exerciseId) => {
  const days = data.table(planDays).filter((day) => day.exercises.some((one) => one.exerciseId === exerciseId));
  // The set makes a plan count once even if several of its days have the exercise. A plan that is
  // no longer there adds nobody, because flatMap drops the empty list.
  const ids = new Set(days.map((day) => day.planId));
  return [...ids].flatMap((id) => data.table(coachingPlans).get(id)?.coachId ?? []);
});

/** The plan that somebody follows: the one that they got last. */
export function planOf(data: Data, clientId: number): Readonly<CoachingPlan> | undefined {
  // Earlier assignments stay in the table without counting. The place in the table decides, not
  // the start date, so a plan that starts next month is followed as soon as it is assigned.
  const latest = data
    .table(planAssignments)
    .filter((one) => one.clientId === clientId)
    .at(-1);
  return latest && data.table(coachingPlans).get(latest.planId);
}

/** The days of the week on which somebody's plan has a training, 0 for its first. */
export function plannedWeekdays(data: Data, clientId: number): number[] {
  const plan = planOf(data, clientId);
  // Without a plan the id is undefined, which matches no day, so the result is empty.
  const days = data.table(planDays).filter((day) => day.planId === plan?.id);
  // Day 1 becomes 0 and day 7 becomes 6; day 8 and later have no weekday and drop out. Days of all
  // weeks are taken together, so a weekday can occur more than once.
  return days.map(({ dayNumber }) => dayNumber - 1).filter((weekday) => weekday < 7);
}

/**
 * Gives the plan only to the coach who wrote it; a client who follows it gets the 403 as well.
 */
export function ownPlan(data: Data, viewer: Person, id: string): Readonly<CoachingPlan> {
  const plan = data.table(coachingPlans).get(id);
  if (!plan) throw new Refusal(404, 'This plan does not exist.');
  if (plan.coachId !== viewer.id) throw new Refusal(403, 'Only its coach can open this plan.');
  return plan;
}

/** From the first week to the last. */
export const daysOf = (data: Data, planId: string): Readonly<PlanDay>[] =>
  data
    .table(planDays)
    .filter((day) => day.planId === planId)
    .sort((a, b) => a.weekNumber - b.weekNumber || a.dayNumber - b.dayNumber);

/**
 * The planId is taken out so that it doesn't reach the answer.
 */
export const dayRecord = (data: Data, { exercises: planned, id, planId, ...day }: Readonly<PlanDay>) => ({
  ...day,
  id: Number(id),
  exercises: planned.map(({ exerciseId, id: number, ...one }) => {
    // A plan can outlive its exercises: one that is gone keeps its sets and repetitions and shows
    // as "Deleted exercise".
    const exercise = data.table(exercises).get(exerciseId);
    const exerciseDetail = {
      id: Number(exerciseId),
      name: exercise?.name ?? 'Deleted exercise',
      muscleGroup: exercise?.muscleGroup ?? '',
    };
    return { ...one, id: Number(number), exerciseDetail };
  }),
});

/**
 * The coach appears by username instead of id, and the days come along in full, in order.
 */
export const planRecord = (data: Data, { coachId, id, ...plan }: Readonly<CoachingPlan>) => ({
  ...plan,
  id: Number(id),
  coachUsername: data.table(people).get(coachId)?.username ?? '',
  days: daysOf(data, id).map((day) => dayRecord(data, day)),
});
