/*
 * Fills the database with demo workouts and the sessions in which they were done. Each entry in
 * the list describes one workout over several days, and its place in the list of days picks the
 * repetitions, weight and notes for that time. Seeding adds a separate workout for each day,
 * completes its session if the day is past, and leaves today's open. The people and exercises must
 * exist beforehand, since both are looked up by name.
 */
import { dayOf, daysAgo, now } from '../../clock';
import type { Data } from '../../data';
import { personNamed } from '../people/records';
import { addWorkout, workouts, type PlannedSet } from './records';
import { completeSession, sessionOn } from './sessions';
import { withExerciseIds } from '../exercises/demo';

/** One value for all times that a workout was done, or one for each; the last one stays. */
type OverTime<T> = T | T[];

/**
 * One line of a workout. A list in it runs parallel to the days of its workout, so its first value
 * belongs to the earliest time.
 */
interface DemoItem {
  /** Its owner and name, such as "ana: Push-up". */
  exercise: string;
  /**
   * The same number each time, unlike the values below.
   */
  sets: number;
  /**
   * Also holds seconds or metres where an exercise is not counted in repetitions; the notes say
   * so.
   */
  reps: OverTime<number>;
  /**
   * Left out for exercises without added weight, which are stored with 0.
   */
  kg?: OverTime<number>;
  notes?: OverTime<string>;
}

/**
 * A plan that its owner repeats. It becomes as many workouts as it has days, all with the same
 * title.
 */
interface DemoWorkout {
  owner: string;
  title: string;
  /** How many days ago it was done, the first time first. Today's is still to do. */
  days: number[];
  /**
   * Names of people, turned into ids when seeding; without it nobody is mentioned.
   */
  mentions?: string[];
  exercises: DemoItem[];
}

/**
 * One round of a circuit. The workout that uses it repeats these same objects six times for sixty
 * items, which works because seeding reads them and never changes them.
 */
const TEN_STATIONS: DemoItem[] = [
  { exercise: 'noah: Back Squat', sets: 1, reps: 10, kg: 20 },
  { exercise: 'ana: Push-up', sets: 1, reps: 10 },
  { exercise: 'ines: Kettlebell Swing', sets: 1, reps: 10, kg: 16 },
  { exercise: 'yuki: Overhead Press', sets: 1, reps: 10, kg: 20 },
  { exercise: 'ana: Hip Thrust', sets: 1, reps: 10, kg: 40 },
  { exercise: 'jonas: Bent-over Row', sets: 1, reps: 10, kg: 20 },
  { exercise: 'coach: Triceps Pushdown', sets: 1, reps: 10, kg: 15 },
  { exercise: 'tomas: Pull-up', sets: 1, reps: 1, notes: 'One is one.' },
  { exercise: 'rosa: Deadlift', sets: 1, reps: 10, kg: 40 },
  { exercise: 'mia: Plank', sets: 1, reps: 10, notes: 'Seconds.' },
];

/**
 * Days must go from the oldest to the newest, because the weight of one time is compared with that
 * of the entry before it. Adding a day at the front shifts all values in the lists by one. An
 * exercise may appear twice in a workout, as the squats of the leg day do, first heavy and then
 * light, so an item is told apart by its place and not by its name.
 */
const DEMO_WORKOUTS: DemoWorkout[] = [
  {
    owner: 'ana',
    title: 'Push Day',
    days: [28, 21, 7, 0],
    exercises: [
      { exercise: 'ben: Bench Press', sets: 3, reps: 10, kg: [30, 32.5, 35, 35] },
      { exercise: 'yuki: Overhead Press', sets: 3, reps: 8, kg: [17.5, 20, 20, 22.5], notes: 'Ribs down.' },
      { exercise: 'noah: Parallel Bar Dips', sets: 4, reps: [4, 4, 5, 6] },
      { exercise: 'coach: Triceps Pushdown', sets: 3, reps: 12, kg: [12.5, 15, 15, 17.5], notes: 'Rope, not the bar.' },
    ],
  },
  {
    owner: 'ana',
    title: 'Legs',
    days: [30, 23, 16, 9, 2],
    exercises: [
      {
        exercise: 'noah: Back Squat',
        sets: 4,
        reps: 5,
        kg: [50, 52.5, 55, 55, 57.5],
        notes: ['', '', '', 'Stuck at the fourth rep. Slept four hours.', 'There it is! 60 next week.'],
      },
      { exercise: 'ana: Hip Thrust', sets: 3, reps: 10, kg: [65, 70, 75, 75, 80], notes: 'Pad is behind the mirror.' },
      { exercise: 'leila: Walking Lunge', sets: 3, reps: 12, kg: [8, 8, 10], notes: 'To the window and back.' },
      { exercise: 'noah: Back Squat', sets: 2, reps: 12, kg: [35, 35, 37.5, 37.5, 40], notes: 'Light and slow.' },
    ],
  },
  {
    owner: 'ana',
    title: 'Workout 2',
    days: [26, 18, 11, 4],
    exercises: [
      { exercise: 'tomas: Pull-up', sets: 4, reps: [3, 4, 4, 5], notes: ['', '', '', 'FIVE. No band.'] },
      { exercise: 'jonas: Bent-over Row', sets: 3, reps: 10, kg: [27.5, 30, 32.5] },
      { exercise: 'rosa: Deadlift', sets: 3, reps: 5, kg: [60, 65, 67.5, 70], notes: 'Chalk!' },
      { exercise: 'kofi: Biceps Curl', sets: 3, reps: 12, kg: [7, 7, 8] },
    ],
  },
  {
    owner: 'ana',
    title: 'Ten Minutes at Home',
    days: [20, 13],
    exercises: [
      { exercise: 'yuki: Jumping Jack', sets: 2, reps: 40 },
      { exercise: 'ana: Push-up', sets: 3, reps: [10, 12] },
      { exercise: 'mia: Plank', sets: 3, reps: [45, 50], notes: 'Seconds.' },
    ],
  },
  {
    owner: 'ben',
    title: 'Full Body A',
    days: [31, 27, 22, 17, 10, 6, 1],
    exercises: [
      {
        exercise: 'noah: Back Squat',
        sets: 3,
        reps: 8,
        kg: [40, 42.5, 45, 47.5, 50, 50, 52.5],
        notes: ['', '', '', '', '', 'Left knee clicks. Ask Martin.', 'Knee is fine with longer warm-up.'],
      },
      { exercise: 'ben: Bench Press', sets: 3, reps: 8, kg: [45, 47.5, 50, 50, 52.5, 55], notes: 'Rack on hole 7.' },
      { exercise: 'coach: Barbell Row', sets: 3, reps: 10, kg: [30, 30, 32.5, 35, 35, 37.5], notes: 'Elbows back.' },
    ],
  },
  {
    owner: 'ben',
    title: 'Full Body B',
    days: [29, 24, 20, 8, 3],
    exercises: [
      { exercise: 'ben: Deadlift', sets: 3, reps: 5, kg: [60, 70, 75, 80, 85] },
      { exercise: 'yuki: Overhead Press', sets: 3, reps: 8, kg: [25, 25, 27.5, 27.5, 30] },
      {
        exercise: 'ben: Dumbbell Curl',
        sets: 3,
        reps: 12,
        kg: [8, 8, 10],
        notes: ['', '', '', '', 'Bench was taken again.'],
      },
      { exercise: 'mia: Plank', sets: 3, reps: [20, 25, 30, 30, 40], notes: 'Seconds.' },
    ],
  },
  {
    owner: 'ben',
    title: 'Six Rounds of Ten',
    days: [34],
    exercises: Array.from({ length: 6 }, () => TEN_STATIONS).flat(),
  },
  {
    owner: 'coach',
    title: 'Heavy Lower',
    days: [25, 18, 11, 4],
    exercises: [
      { exercise: 'coach: Tempo Squat', sets: 5, reps: 5, kg: [120, 122.5, 125, 127.5] },
      { exercise: 'rosa: Deadlift', sets: 4, reps: 3, kg: [160, 165, 165, 170] },
      { exercise: "coach: Farmer's Carry", sets: 3, reps: 40, kg: 40, notes: 'Metres.' },
    ],
  },
  {
    owner: 'coach',
    title: 'Upper',
    days: [23, 16, 9, 1],
    exercises: [
      { exercise: 'ben: Bench Press', sets: 5, reps: 5, kg: [92.5, 95, 95, 97.5] },
      { exercise: 'coach: Barbell Row', sets: 4, reps: 8, kg: [80, 80, 82.5, 85] },
      { exercise: 'noah: Parallel Bar Dips', sets: 4, reps: 10, kg: [10, 12.5, 15] },
      { exercise: 'coach: Triceps Pushdown', sets: 3, reps: 15, kg: [25, 27.5] },
    ],
  },
  {
    owner: 'coach',
    title: 'Hips for Runners',
    days: [3],
    mentions: ['ana'],
    exercises: [
      { exercise: 'ana: Hip Thrust', sets: 3, reps: 12, kg: 50, notes: 'Your own video, Ana. Hold the top for two.' },
      { exercise: 'ines: Kettlebell Swing', sets: 3, reps: 15, kg: 16 },
      { exercise: 'coach: Tempo Squat', sets: 3, reps: 8, kg: 30, notes: 'Not on the day before intervals.' },
      { exercise: 'mia: Plank', sets: 3, reps: 45, notes: 'Seconds.' },
    ],
  },
  {
    owner: 'noah',
    title: 'Squats, then Dips',
    days: [5],
    exercises: [
      { exercise: 'noah: Back Squat', sets: 5, reps: 3, kg: 180 },
      { exercise: 'noah: Parallel Bar Dips', sets: 4, reps: 8, kg: 40 },
    ],
  },
  {
    owner: 'rosa',
    title: 'Deadlifts',
    days: [13, 6],
    exercises: [
      { exercise: 'rosa: Deadlift', sets: 5, reps: 3, kg: [140, 145] },
      { exercise: 'jonas: Bent-over Row', sets: 4, reps: 8, kg: 60 },
    ],
  },
  {
    owner: 'mia',
    title: 'Core after the Run',
    days: [8, 2],
    exercises: [
      { exercise: 'mia: Plank', sets: 4, reps: 60, notes: 'Seconds.' },
      { exercise: 'sara: Hip Thrust', sets: 3, reps: 15, kg: 40 },
    ],
  },
  {
    owner: 'leila',
    title: 'Leg Day',
    days: [4],
    exercises: [
      { exercise: 'leila: Walking Lunge', sets: 4, reps: 12, kg: 14 },
      { exercise: 'ana: Hip Thrust', sets: 4, reps: 8, kg: 90 },
    ],
  },
];

/**
 * A list shorter than the days repeats its last value: [25, 27.5] over four times gives 25, 27.5,
 * 27.5 and 27.5. A single value holds for each time.
 */
function at<T extends string | number>(values: OverTime<T>, time: number): T {
  return Array.isArray(values) ? (values[Math.min(time, values.length - 1)] as T) : values;
}

/** What was lifted. With more weight than the time before, the last set falls one short. */
function setsAt({ sets, reps, kg = 0 }: DemoItem, time: number): PlannedSet[] {
  const weightKg = at(kg, time);
  // The first time has nothing to be compared with, so it is never heavier. Once a short list has
  // run out, both sides read the same last value, and no repetition is lost.
  const isHeavier = time > 0 && weightKg > at(kg, time - 1);
  // Four sets of 5 that go from 50 to 52.5 kg come out as 5, 5, 5 and 4; the next time at an
  // unchanged weight has the full 5 in each set.
  return Array.from({ length: sets }, (_, index) => ({
    setNumber: index + 1,
    reps: at(reps, time) - (isHeavier && index === sets - 1 ? 1 : 0),
    weightKg,
  }));
}

/**
 * Meant to run once on fresh data: it doesn't look for workouts that are already there, so a
 * second run would add them all again.
 */
export function seedWorkouts(data: Data): void {
  for (const { owner, title, days, mentions = [], exercises } of DEMO_WORKOUTS) {
    // The rest between sets is the owner's own default, and goes for each exercise of the workout.
    const { id: ownerId, defaultWorkoutRestSec: restSec } = personNamed(data, owner);
    const mentionedIds = mentions.map((name) => personNamed(data, name).id);
    // The index is the position in the lists of values, while the age is the number of days back.
    // For [28, 21, 7, 0], time 2 is the workout of a week ago.
    for (const [time, age] of days.entries()) {
      // The plain values are the plan, the template sets what was really lifted, including a last
      // set that fell short. Today's workout gets no such sets, as nothing has been lifted yet.
      const items = exercises.map((item) => ({
        exercise: item.exercise,
        sets: item.sets,
        reps: at(item.reps, time),
        weightKg: at(item.kg ?? 0, time),
        restSec,
        notes: at(item.notes ?? '', time),
        templateSets: age > 0 ? setsAt(item, time) : [],
      }));
      // Past workouts start at a set time of the evening, today's at the moment of seeding.
      const started = age > 0 ? daysAgo(age, '18:20') : now();
      // The workout has to be added first, because its session is found by the id it gets here.
      // Names of exercises are exchanged for ids on the way in.
      const workout = addWorkout(
        data,
        { ownerId, title, mentionedIds, createdAt: started },
        withExerciseIds(data, items),
      );
      // Stops before the session is completed, so that today's workout can still be done.
      if (age === 0) continue;
      // The same day as the start, 52 minutes later.
      const finished = daysAgo(age, '19:12');
      // The session is looked up by the day of the start, so it falls on the day when the workout
      // was done and not on the day of seeding.
      completeSession(data, sessionOn(data, ownerId, workout.id, dayOf(started)), finished);
      // Comes last, so that the workout ends up with the time it was finished as its latest
      // change.
      data.table(workouts).update(workout.id, { updatedAt: finished });
    }
  }
}
