import { dayOf, daysAgo } from '../../../clock';
import type { Data } from '../../../data';
import { withExerciseIds } from '../../exercises/demo';
import { personNamed } from '../../people/records';
import { randomFrom } from '../../../random';
import { addWorkout, itemsOf, workouts } from '../../workouts/records';
import { workoutSessions } from '../../workouts/sessions';

const DAYS = 364;
const LIGHT_WEEK = 6;

interface YearLine {
  exercise: string;
  sets: number;
  reps: number;
  /** The weight at the beginning and at the end of the year. */
  kg: [from: number, to: number];
}

/** What he does on the same three days of each week. `day` counts back from today, so that none is today. */
const WEEK: { day: number; title: string; lines: YearLine[] }[] = [
  {
    day: 6,
    title: 'Gym A',
    lines: [
      { exercise: 'rosa: Deadlift', sets: 3, reps: 5, kg: [30, 75] },
      { exercise: 'emil: Lateral Raise', sets: 3, reps: 12, kg: [3, 5] },
      { exercise: 'mia: Plank', sets: 3, reps: 30, kg: [0, 0] },
    ],
  },
  {
    day: 4,
    title: 'Gym B',
    lines: [
      { exercise: 'ben: Bench Press', sets: 3, reps: 8, kg: [20, 40] },
      { exercise: 'coach: Barbell Row', sets: 3, reps: 10, kg: [20, 35] },
    ],
  },
  {
    day: 1,
    title: 'Gym C',
    lines: [
      { exercise: 'coach: Tempo Squat', sets: 3, reps: 8, kg: [12.5, 40] },
      { exercise: 'ana: Single-leg Calf Raise', sets: 3, reps: 10, kg: [0, 0] },
    ],
  },
];

/** Up in small steps, and every sixth week a tenth lighter. */
function weightAt([from, to]: YearLine['kg'], daysBack: number): number {
  const isLight = Math.floor(daysBack / 7) % LIGHT_WEEK === LIGHT_WEEK - 1;
  const weight = (to - (to - from) * (daysBack / DAYS)) * (isLight ? 0.9 : 1);
  const step = to < 10 ? 1 : 2.5;
  return Math.round(weight / step) * step;
}

/** Emil has trained three times a week for a year; where he has met his coach, that was one of the three. */
export function seedYear(data: Data): void {
  const { id: personId } = personNamed(data, 'emil');
  const trainings = data.table(workoutSessions);
  const coached = new Set(trainings.filter((one) => one.personId === personId).map(({ date }) => date));
  const random = randomFrom(personId);
  const own = WEEK.map(({ day, lines, title }) => {
    const planned = withExerciseIds(data, lines);
    const items = planned.map(({ kg, ...item }) => ({ ...item, weightKg: kg[1] }));
    const workout = addWorkout(data, { ownerId: personId, title, createdAt: daysAgo(DAYS + 1, '08:55') }, items);
    return { day, planned, workout, itemIds: itemsOf(data, workout.id).map((item) => item.id) };
  });

  for (let daysBack = DAYS; daysBack > 0; daysBack -= 1) {
    const training = own.find(({ day }) => day === daysBack % 7);
    const completedAt = daysAgo(daysBack, '10:05');
    if (!training || coached.has(dayOf(completedAt))) continue;
    const { itemIds, planned, workout } = training;
    trainings.insert({
      personId,
      workoutId: workout.id,
      coachId: null,
      date: dayOf(completedAt),
      completedAt,
      exercises: planned.map(({ exerciseId, kg, reps, sets }, index) => ({
        workoutExerciseId: itemIds[index]!,
        exerciseId,
        sets: Array.from({ length: sets }, (_, set) => ({
          setNumber: set + 1,
          reps: reps - (set === sets - 1 && random() < 0.3 ? 1 : 0),
          weightKg: weightAt(kg, daysBack),
          completedAt,
        })),
      })),
    });
    data.table(workouts).update(workout.id, { updatedAt: completedAt });
  }
}
