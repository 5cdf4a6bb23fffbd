import { read } from '@/core/api/fields';

/** A training plan that a coach wrote. */
export interface CoachingPlan {
  id: string;
  title: string;
  description: string;
  durationWeeks: number;
  /** Its author. */
  coachUsername: string;
  /** In the server's order. */
  days: readonly PlanDay[];
}

/** One training day of a plan, with the exercises of its workout. */
export interface PlanDay {
  id: string;
  /** Often empty: the week and the day say which one it is. */
  name: string;
  /** Counted from 1, as is the day. */
  weekNumber: number;
  dayNumber: number;
  notes: string;
  exercises: readonly PlanExercise[];
}

export interface PlanExercise {
  id: string;
  exerciseDetail: { name: string; muscleGroup: string };
  sets: number;
  reps: number;
  /** 0 for none. */
  weightKg: number;
  notes: string;
}

/** The plan that a coach gave the viewer. */
export interface ActivePlan {
  planDetail: CoachingPlan;
}

/** What a trainer wrote to the viewer. */
export interface TrainerNote {
  id: string;
  content: string;
  coachUsername: string;
  createdAt: string;
}

/** An exercise as coaches find it for plans and sessions. */
export interface CoachingExerciseResult {
  id: string;
  name: string;
  muscleGroup: string;
  thumbnailUrl: string | null;
  /** The viewer has made it. */
  isOwn: boolean;
  /** It belongs to the library that everybody has. */
  isDefault: boolean;
}

export function planExerciseFrom(answer: object): PlanExercise {
  const { text, number, value } = read(answer);
  const detail = read(value('exerciseDetail'));
  return {
    id: text('id'),
    exerciseDetail: { name: detail.text('name'), muscleGroup: detail.text('muscleGroup') },
    sets: number('sets'),
    reps: number('reps'),
    weightKg: number('weightKg'),
    notes: text('notes'),
  };
}

export function planDayFrom(answer: object): PlanDay {
  const { text, number, list } = read(answer);
  return {
    id: text('id'),
    name: text('name'),
    weekNumber: number('weekNumber', 1),
    dayNumber: number('dayNumber', 1),
    notes: text('notes'),
    exercises: list('exercises', planExerciseFrom),
  };
}

export function planFrom(answer: object): CoachingPlan {
  const { text, number, list } = read(answer);
  return {
    id: text('id'),
    title: text('title'),
    description: text('description'),
    durationWeeks: number('durationWeeks'),
    coachUsername: text('coachUsername'),
    days: list('days', planDayFrom),
  };
}

/** Null for somebody without a plan. */
export function activePlanFrom(answer: unknown): ActivePlan | null {
  const plan = read(answer).value('planDetail');
  return plan ? { planDetail: planFrom(plan) } : null;
}

export function trainerNoteFrom(answer: object): TrainerNote {
  const { text } = read(answer);
  return {
    id: text('id'),
    content: text('content'),
    coachUsername: text('coachUsername'),
    createdAt: text('createdAt'),
  };
}

export function exerciseResultFrom(answer: object): CoachingExerciseResult {
  const { text, flag } = read(answer);
  return {
    id: text('id'),
    name: text('name'),
    muscleGroup: text('muscleGroup'),
    thumbnailUrl: text('thumbnailUrl') || null,
    isOwn: flag('isOwn'),
    isDefault: flag('isDefault'),
  };
}
