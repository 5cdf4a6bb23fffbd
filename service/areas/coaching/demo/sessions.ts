/*
 * Seeds a regular series of coaching sessions for each of three clients, from about three months
 * back to eight weeks ahead. For each date seedSessions works out the planned weights, then stores
 * the session as upcoming, as missed, or as completed with logged sets; a completed one is also
 * handed to keepTraining. Each series has its own source of random numbers, so a change in the
 * order of the draws changes the values that follow.
 */
import { addDays, dayOf, daysAgo, now } from '../../../clock';
import type { Data } from '../../../data';
import { withExerciseIds } from '../../exercises/demo';
import { personNamed } from '../../people/records';
import { randomFrom } from '../../../random';
import { coachingSessions, NEW_EXERCISE, NEW_SESSION, type CoachingSession, type SessionExercise } from '../sessions';
import { keepTraining } from '../training';

const PAST_DAYS = 91;
const AHEAD_DAYS = 56;
const MINUTE_MS = 60_000;

interface SessionLine extends Partial<SessionExercise> {
  exercise: string;
  /** What each further session adds to the weight of the first. */
  step?: number;
}

interface DemoSeries {
  client: string;
  /** How many days lie between two of them, and how many days ahead the next one is. */
  every: number;
  next: number;
  time: `${number}:${number}`;
  location: string;
  notes?: string;
  /** What became of those that didn't take place, by how many days ago they were. */
  missed: Record<number, CoachingSession['status']>;
  lines: SessionLine[];
}

const SERIES: DemoSeries[] = [
  {
    client: 'ana',
    every: 14,
    next: 0,
    time: '18:30',
    location: 'Lakeside Gym, platform 2',
    notes: 'Hips first, while the legs are fresh.',
    missed: { 28: 'cancelled' },
    lines: [
      { exercise: 'coach: Tempo Squat', sets: 3, reps: 8, weightKg: 35, step: 2.5, coachNotes: 'Three seconds down.' },
      { exercise: 'ana: Hip Thrust', sets: 3, reps: 10, weightKg: 50, step: 5, restSec: 90 },
      { exercise: 'jonas: Bent-over Row', sets: 3, reps: 10, weightKg: 25, step: 1.25 },
      { exercise: 'mia: Plank', sets: 2, reps: null, durationSec: 45, restSec: 45 },
    ],
  },
  {
    client: 'ben',
    every: 7,
    next: 2,
    time: '07:15',
    location: 'Video call',
    missed: { 40: 'no_show' },
    lines: [
      { exercise: 'coach: Tempo Squat', sets: 4, reps: 6, weightKg: 30, step: 1.25, restSec: 120 },
      { exercise: 'ana: Hip Thrust', sets: 3, reps: 12, weightKg: 30, step: 1.25, coachNotes: 'Hold the top.' },
      { exercise: 'emil: Lateral Raise', sets: 3, reps: 12, weightKg: 5, step: 0.25 },
    ],
  },
  {
    client: 'emil',
    every: 7,
    next: 3,
    time: '10:00',
    location: 'Video call',
    missed: {},
    lines: [
      { exercise: 'rosa: Deadlift', sets: 3, reps: 5, weightKg: 65, step: 0.625, restSec: 150 },
      {
        exercise: 'coach: Tempo Squat',
        sets: 3,
        reps: 8,
        weightKg: 32.5,
        step: 0.625,
        coachNotes: 'Breathe out going up.',
      },
      { exercise: 'emil: Lateral Raise', sets: 3, reps: 12, weightKg: 5 },
      { exercise: 'mia: Plank', sets: 2, reps: null, durationSec: 30, restSec: 45 },
    ],
  },
];

/** Down to what the smallest plates allow, one on each side. */
const toPlates = (weightKg: number) => Math.floor(weightKg / 1.25) * 1.25;

/** All sets, one after the other. Now and then the last one falls short. */
function logged(exercises: SessionExercise[], startedAt: string, random: () => number): SessionExercise[] {
  // Six minutes pass before the first set, and from there the time runs on through all exercises
  // without starting over.
  let time = Date.parse(startedAt) + 6 * MINUTE_MS;
  return exercises.map((exercise) => ({
    ...exercise,
    logged: Array.from({ length: exercise.sets }, (_, index) => {
      // A minute for the set plus its rest: with a rest of 90 seconds the time moves on by 2.5
      // minutes.
      time += MINUTE_MS * (1 + exercise.restSec / 60);
      // The index is tested first, so one number is drawn for each exercise, at its last set. An
      // exercise without reps logs its seconds in full, whatever was drawn.
      const isShort = index === exercise.sets - 1 && random() < 0.25;
      return {
        setNumber: index + 1,
        reps: exercise.reps === null ? exercise.durationSec : exercise.reps - (isShort ? 1 : 0),
        weightKg: exercise.weightKg || null,
        restSec: null,
        notes: '',
        completedAt: new Date(time).toISOString(),
      };
    }),
  }));
}

/** Three months of appointments, the next weeks, and all that was lifted in them. */
export function seedSessions(data: Data, today = dayOf(now())): void {
  const table = data.table(coachingSessions);
  const { id: coachId } = personNamed(data, 'coach');
  for (const { client, every, lines, location, missed, next, notes = '', time } of SERIES) {
    const random = randomFrom(next + 1);
    const planned = withExerciseIds(data, lines);
    // Goes back from the next session in whole intervals, so that the loop lands exactly on it.
    // For ana that is 0 - 14 * floor(91 / 14) = -84, for ben 2 - 7 * floor(93 / 7) = -89.
    const first = next - every * Math.floor((PAST_DAYS + next) / every);
    for (let ahead = first; ahead <= AHEAD_DAYS; ahead += every) {
      // What comes after the next one is planned with the same weights until then.
      const steps = (Math.min(ahead, next) - first) / every;
      // From day -89 to day 2 ben has 13 steps, so his Lateral Raise comes to 5 + 13 * 0.25 =
      // 8.25, which toPlates brings down to 7.5.
      const exercises = planned.map(({ step = 0, ...line }, index) => ({
        ...NEW_EXERCISE,
        ...line,
        id: String(index + 1),
        weightKg: toPlates((line.weightKg ?? 0) + step * steps),
      }));
      const booked = {
        ...NEW_SESSION,
        coachId,
        clientId: personNamed(data, client).id,
        scheduledAt: `${addDays(today, ahead)}T${time}:00`,
        durationMinutes: 60,
        sessionType: 'strength',
        location,
        notes,
        exercises,
        exercisesAdded: exercises.length,
      } as const;
      // Today counts as upcoming, whatever the hour. A past date gets a status only if missed
      // lists exactly that number of days; undefined means that the session took place.
      const status = ahead >= 0 ? 'upcoming' : missed[-ahead];
      if (status) {
        table.insert({ ...booked, status });
        continue;
      }
      const startedAt = daysAgo(-ahead, time);
      const done = logged(exercises, startedAt, random);
      // Lasts 52 to 60 minutes, as the drawn part is a whole number from 0 to 8. It is drawn after
      // the sets have been logged.
      const endedAt = new Date(Date.parse(startedAt) + (52 + Math.floor(9 * random())) * MINUTE_MS).toISOString();
      keepTraining(data, table.insert({ ...booked, status: 'completed', startedAt, endedAt, exercises: done }));
    }
  }
}
