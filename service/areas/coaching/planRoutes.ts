import type { Area } from '../../area';
import { now } from '../../clock';
import type { Data } from '../../data';
import { withExerciseIds } from '../exercises/demo';
import { exercises, exerciseUses } from '../exercises/records';
import { people, personNamed } from '../people/records';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';
import { addWorkout } from '../workouts/records';

interface CoachingPlan {
  id: string;
  coachId: number;
  title: string;
  description: string;
  durationWeeks: number;
}

interface PlanDay {
  id: string;
  planId: string;
  weekNumber: number;
  dayNumber: number;
  name: string;
  notes: string;
  exercises: PlanExercise[];
}

interface PlanExercise {
  id: string;
  exerciseId: string;
  sets: number;
  reps: number;
  weightKg: number;
  notes: string;
}

interface PlanAssignment {
  id: string;
  planId: string;
  clientId: number;
}

const coachingPlans = defineTable<CoachingPlan>('coachingPlans', String);
const planDays = defineTable<PlanDay>('planDays', String);
const planAssignments = defineTable<PlanAssignment>('planAssignments', String);

// A plan counts as one workout of its coach.
exerciseUses.push((data, exerciseId) => {
  const days = data.table(planDays).filter((day) => day.exercises.some((one) => one.exerciseId === exerciseId));
  const ids = new Set(days.map((day) => day.planId));
  return [...ids].flatMap((id) => data.table(coachingPlans).get(id)?.coachId ?? []);
});

/** An exercise of the demo plan, with the weight of the first week and what each further week adds. */
interface PlanLine {
  sets: number;
  reps: number;
  weightKg?: number;
  step?: number;
  notes?: string;
}

type ById = { Params: { id: string } };

/** The plan that somebody follows: the one that they got last. */
function planOf(data: Data, clientId: number): Readonly<CoachingPlan> | undefined {
  const latest = data
    .table(planAssignments)
    .filter((one) => one.clientId === clientId)
    .at(-1);
  return latest && data.table(coachingPlans).get(latest.planId);
}

/** The days of the week on which somebody's plan has a training, 0 for its first. */
export function plannedWeekdays(data: Data, clientId: number): number[] {
  const plan = planOf(data, clientId);
  const days = data.table(planDays).filter((day) => day.planId === plan?.id);
  return days.map(({ dayNumber }) => dayNumber - 1).filter((weekday) => weekday < 7);
}

/** The plans that coaches write for their clients. */
export const area: Area = {
  after: ['exercises'],
  demo({ data }) {
    const plan = data.table(coachingPlans).insert({
      coachId: personNamed(data, 'coach').id,
      title: 'Run Strong',
      description: 'Two short sessions a week beside the running. Never the day before intervals.',
      durationWeeks: 4,
    });
    data.table(planAssignments).insert({ planId: plan.id, clientId: personNamed(data, 'ana').id });

    const days = [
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
    ];
    for (let week = 0; week < plan.durationWeeks; week++) {
      for (const [index, { name, notes, lines }] of days.entries()) {
        data.table(planDays).insert({
          planId: plan.id,
          weekNumber: week + 1,
          dayNumber: index + 1,
          name,
          notes,
          exercises: withExerciseIds<PlanLine>(data, lines).map(({ step = 0, weightKg = 0, ...line }, position) => ({
            notes: '',
            ...line,
            id: String(position + 1),
            weightKg: weightKg + week * step,
          })),
        });
      }
    }
  },

  routes(app, { data }) {
    const days = data.table(planDays);

    const dayRecord = ({ planId, ...day }: PlanDay) => ({
      ...day,
      exercises: day.exercises.map(({ exerciseId, ...one }) => {
        const exercise = data.table(exercises).get(exerciseId);
        const exerciseDetail = { id: exerciseId, name: exercise?.name, muscleGroup: exercise?.muscleGroup };
        return { ...one, exerciseDetail };
      }),
    });

    app.get('/api/coaching/my-plan/', ({ viewer }) => {
      const plan = planOf(data, viewer.id);
      if (!plan) return { planDetail: null };
      const { coachId, ...rest } = plan;
      const coachUsername = data.table(people).get(coachId)?.username;
      const planned = days.filter((day) => day.planId === plan.id);
      return { planDetail: { ...rest, coachUsername, days: planned.map(dayRecord) } };
    });

    app.post<ById>('/api/coaching/plan-days/:id/log/', ({ params, viewer }, reply) => {
      const day = days.get(params.id);
      if (!day || day.planId !== planOf(data, viewer.id)?.id) throw new Refusal(404, 'This day is not in your plan.');
      const title = day.name || `Week ${day.weekNumber}, Day ${day.dayNumber}`;
      const items = day.exercises.map(({ id, ...exercise }) => exercise);
      const workout = addWorkout(data, { title, ownerId: viewer.id, createdAt: now() }, items);
      reply.code(201);
      return { workoutId: workout.id };
    });
  },
};
