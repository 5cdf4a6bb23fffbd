import { addDays, weekdayOf } from '../../../clock';
import type { Session } from './sessions';

export interface StrengthDay {
  day: string;
  focus: string;
  durationMin: number;
  title: string;
  exercises: { name: string; sets: number; reps: number }[];
}

const SESSIONS: readonly Omit<StrengthDay, 'day'>[] = [
  {
    title: 'Strong Hips',
    focus: 'Hips and glutes, which keep the knees in line',
    durationMin: 25,
    exercises: [
      { name: 'Hip Thrust', sets: 3, reps: 12 },
      { name: 'Walking Lunge', sets: 3, reps: 10 },
      { name: 'Calf Raise', sets: 3, reps: 15 },
      { name: 'Kettlebell Swing', sets: 3, reps: 12 },
    ],
  },
  {
    title: 'Strong Legs and Core',
    focus: 'Legs and core, for a tall stride when you tire',
    durationMin: 20,
    exercises: [
      { name: 'Back Squat', sets: 3, reps: 8 },
      { name: 'Deadlift', sets: 3, reps: 8 },
      { name: 'Dead Bug', sets: 3, reps: 10 },
      { name: 'Glute Bridge', sets: 3, reps: 15 },
    ],
  },
];

const HARD = ['tempo', 'interval', 'long', 'race'];
const isHard = (session: Session | undefined) => session !== undefined && HARD.includes(session.runType);

/**
 * One or two a week on the runner's days, where they take nothing from a hard run: on days without a run first, then on
 * easy ones, and rather not on the eve of a long run.
 */
export function strengthDays(
  { index, monday }: { index: number; monday: string },
  sessions: ReadonlyMap<string, Session>,
  availableDays: number[],
): StrengthDay[] {
  const cost = (day: string) =>
    (sessions.has(day) ? 2 : 0) + (sessions.get(addDays(day, 1))?.runType === 'long' ? 3 : 0);
  const days = [0, 1, 2, 3, 4, 5, 6]
    .map((weekday) => addDays(monday, weekday))
    .filter((day) => availableDays.length === 0 || availableDays.includes(weekdayOf(day)))
    .filter((day) => !isHard(sessions.get(day)))
    .sort((a, b) => cost(a) - cost(b));
  const [first, ...others] = days;
  if (first === undefined) return [];
  const second =
    sessions.size >= 5 ? undefined : others.find((day) => Math.abs(weekdayOf(day) - weekdayOf(first)) >= 2);
  return [first, second]
    .flatMap((day) => day ?? [])
    .sort()
    .map((day, place) => ({ day, ...SESSIONS[(index + place) % SESSIONS.length]! }));
}
