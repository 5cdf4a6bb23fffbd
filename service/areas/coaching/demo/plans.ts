/*
 * Seeds coaching plans for two clients of the same coach. Each demo plan describes one week, and
 * seedPlans writes it out for the whole duration: a plan row, an assignment to the client, and a
 * row for each training day of each week, with weights that can grow from week to week. Coach and
 * clients are looked up by username, so the people have to be in the data first.
 */
import type { Data } from '../../../data';
import { withExerciseIds } from '../../exercises/demo';
import { personNamed } from '../../people/records';
import { coachingPlans, planAssignments, planDays } from '../plans';

/** An exercise of a demo plan, with the weight of the first week and what each further week adds. */
interface PlanLine {
  exercise: string;
  sets: number;
  reps: number;
  /**
   * Counts as 0 if left out, as for Pull-up.
   */
  weightKg?: number;
  /**
   * Without it the weight stays the same in all weeks.
   */
  step?: number;
  /**
   * Becomes 60 if left out.
   */
  restSec?: number;
  notes?: string;
}

interface DemoPlan {
  client: string;
  title: string;
  description: string;
  durationWeeks: number;
  days: { name: string; notes: string; lines: PlanLine[] }[];
}

/** Oldest first. */
const DEMO_PLANS: DemoPlan[] = [
  {
    client: 'emil',
    title: 'Strong after Sixty',
    description: 'Three short sessions a week. Heavy enough to matter, never so heavy that the next day hurts.',
    durationWeeks: 6,
    days: [
      {
        name: 'Lift',
        notes: 'Warm up on the bike for ten minutes.',
        lines: [
          { exercise: 'rosa: Deadlift', sets: 3, reps: 5, weightKg: 67.5, step: 1.25, restSec: 150 },
          { exercise: 'emil: Lateral Raise', sets: 3, reps: 12, weightKg: 5 },
          { exercise: "coach: Farmer's Carry", sets: 3, reps: 30, weightKg: 16, notes: 'Metres. Stand tall.' },
        ],
      },
      {
        name: 'Push and Pull',
        notes: '',
        lines: [
          { exercise: 'ben: Bench Press', sets: 3, reps: 8, weightKg: 35, step: 1.25, restSec: 120 },
          { exercise: 'coach: Barbell Row', sets: 3, reps: 10, weightKg: 30, step: 1.25 },
        ],
      },
      {
        name: 'Legs and Balance',
        notes: 'A hand on the wall is no defeat.',
        lines: [
          { exercise: 'coach: Tempo Squat', sets: 3, reps: 8, weightKg: 35, step: 1.25, restSec: 120 },
          { exercise: 'ana: Single-leg Calf Raise', sets: 3, reps: 10, notes: 'Each side.' },
          { exercise: 'mia: Plank', sets: 3, reps: 30, notes: 'Seconds, not reps.' },
        ],
      },
    ],
  },
  {
    client: 'ana',
    title: 'Run Strong',
    description: 'Two short sessions a week beside the running. Never the day before intervals.',
    durationWeeks: 4,
    days: [
      {
        name: 'Legs and Hips',
        notes: 'Leave two reps in the tank everywhere.',
        lines: [
          { exercise: 'coach: Tempo Squat', sets: 3, reps: 8, weightKg: 40, step: 2.5, notes: 'Count the seconds.' },
          { exercise: 'ana: Hip Thrust', sets: 3, reps: 10, weightKg: 60, step: 5 },
          { exercise: 'ines: Kettlebell Swing', sets: 3, reps: 15, weightKg: 16 },
          { exercise: 'ana: Single-leg Calf Raise', sets: 3, reps: 12, notes: 'Each side.' },
          { exercise: 'mia: Plank', sets: 3, reps: 40, notes: 'Seconds, not reps.' },
        ],
      },
      {
        name: 'Upper Body',
        notes: '',
        lines: [
          { exercise: 'tomas: Pull-up', sets: 4, reps: 5 },
          { exercise: 'yuki: Overhead Press', sets: 3, reps: 8, weightKg: 20, step: 1.25 },
          { exercise: 'jonas: Bent-over Row', sets: 3, reps: 10, weightKg: 30, step: 2.5 },
        ],
      },
    ],
  },
];

export function seedPlans(data: Data): void {
  const { id: coachId } = personNamed(data, 'coach');
  // Title, description and duration go into the plan row; the client goes into the assignment and
  // the days into rows of their own.
  for (const { client, days, ...about } of DEMO_PLANS) {
    const plan = data.table(coachingPlans).insert({ ...about, coachId });
    data.table(planAssignments).insert({ planId: plan.id, clientId: personNamed(data, client).id, startDate: null });
    // Weeks count from 0 here, so that the first has no increase, and are stored from 1. The
    // Deadlift of emil starts at 67.5 and reaches 67.5 + 5 * 1.25 = 73.75 in week 6.
    for (let week = 0; week < plan.durationWeeks; week++) {
      for (const [index, { lines, name, notes }] of days.entries()) {
        // Six weeks of three days make 18 rows for emil, four weeks of two make 8 for ana. The
        // defaults for notes and rest stand before the line's own values, which they would
        // otherwise overwrite. Exercise ids are positions and begin at "1" again in each row.
        data.table(planDays).insert({
          planId: plan.id,
          weekNumber: week + 1,
          dayNumber: index + 1,
          name,
          notes,
          exercises: withExerciseIds(data, lines).map(({ step = 0, weightKg = 0, ...line }, position) => ({
            notes: '',
            restSec: 60,
            ...line,
            id: String(position + 1),
            weightKg: weightKg + week * step,
          })),
        });
      }
    }
  }
}
