// Two people who use Kavel in the same way, one for three years and the other for four weeks.
import { addDays, dayOf, daysBetween, now } from '../../service/clock';
import type { Data } from '../../service/data';
import { randomFrom } from '../../service/random';
import { coachLinks } from '../../service/areas/coaching/records';
import { coachingSessions, NEW_EXERCISE, NEW_SESSION } from '../../service/areas/coaching/sessions';
import { keepTraining } from '../../service/areas/coaching/training';
import { exercises } from '../../service/areas/exercises/records';
import { notifications } from '../../service/areas/notifications/records';
import { eat } from '../../service/areas/nutrition/demo/diary';
import { BREAKFASTS, DINNERS, LUNCHES, SNACKS } from '../../service/areas/nutrition/demo/dishes';
import { weighIns } from '../../service/areas/nutrition/records';
import { NEW_PERSON, people } from '../../service/areas/people/records';
import { demoRun } from '../../service/areas/running/demo/oneRun';
import { runs } from '../../service/areas/running/records';
import { nights } from '../../service/areas/wellness/records';
import { addWorkout, itemsOf } from '../../service/areas/workouts/records';
import { workoutSessions } from '../../service/areas/workouts/sessions';
import { testService } from '../../service/testService';

/** Both sign in with the password of the demo accounts. */
export const LIVES = [
  { name: 'Three years', username: 'years', days: 1096 },
  { name: 'Four weeks', username: 'weeks', days: 28 },
] as const;

/** In three years; in less time as much less. */
const AMOUNTS = {
  runs: 450,
  workouts: 700,
  meals: 5500,
  notifications: 3000,
  weighIns: 1000,
  nights: 1096,
  sessions: 156,
};
/**
 * Read with the same index as `SECTIONS`, so both lists must keep the same length and order. With
 * 5500 meals in 1096 days, five in a row fall on about one day.
 */
const MEALS = [BREAKFASTS, LUNCHES, SNACKS, SNACKS, DINNERS];
const SECTIONS = ['breakfast', 'lunch', 'snack', 'snack', 'dinner'];

type Doing = (date: string, index: number) => void;

/**
 * Writes the records of one person straight into the tables, spread over the given number of days.
 */
class Life {
  /**
   * One generator, made from the person's id, serves all kinds of records. A draw that is added or
   * moved shifts the values of whatever is made after it.
   */
  private readonly random: () => number;
  /**
   * Read once, so that all dates count from the same day even if midnight passes meanwhile.
   */
  private readonly today = dayOf(now());

  constructor(
    private readonly data: Data,
    private readonly personId: number,
    private readonly days: number,
  ) {
    this.random = randomFrom(personId);
  }

  /** Evenly over the whole time, up to yesterday. */
  private often(kind: keyof typeof AMOUNTS, doing: Doing): void {
    // `AMOUNTS` is meant for the first of `LIVES`, which therefore has to stay the three years.
    // For 28 days, 450 runs become 450 * 28 / 1096 = 11.5, rounded to 11.
    const count = Math.round((AMOUNTS[kind] * this.days) / LIVES[0].days);
    for (let index = 0; index < count; index += 1) {
      // With 11 runs in 28 days, index 0 falls 28 days ago, index 1 falls 26 days ago and index 10
      // three days ago. As `index` stays below `count`, the result is at most -1, so nothing is
      // dated today.
      doing(addDays(this.today, Math.floor((index * this.days) / count) - this.days), index);
    }
  }

  live(): void {
    const { data, personId, random } = this;
    this.often('runs', (date, index) => {
      // The types take turns: index 0 is easy, 1 is tempo, 2 is long and 3 is easy again.
      const runType = (['easy', 'tempo', 'long'] as const)[index % 3]!;
      const outing = {
        date,
        runType,
        km: 5 + 7 * random(),
        paceSPerKm: 340 + 40 * random(),
        by: 'gps',
        maxHr: 188,
      } as const;
      data.table(runs).insert({ ...demoRun(outing, random), personId });
    });
    this.often('meals', (date, index) => {
      const dishes = MEALS[index % MEALS.length]!;
      const dish = dishes[Math.floor(random() * dishes.length)]!;
      eat(data, personId, { date, time: null, mealType: SECTIONS[index % MEALS.length]!, dish });
    });
    this.often('weighIns', (date) => {
      // The base moves by one kilogram in 200 days, with up to one more at random, and is kept to
      // a tenth.
      const weightKg = 70 + daysBetween(this.today, date) / 200 + random();
      data.table(weighIns).insert({ personId, date, weightKg: Math.round(10 * weightKg) / 10, isTyped: true });
    });
    this.often('nights', (date) => {
      const night = { hrvRmssdMs: 45 + 20 * random(), restingHr: 50 + Math.floor(6 * random()) };
      data.table(nights).insert({ personId, date, ...night, sleepMinutes: 400 + Math.floor(90 * random()) });
    });
    this.often('notifications', (date, index) => {
      // Noon of the day serves as the time of creation, of the last change and of reading, so none
      // of these is left unread.
      const createdAt = `${date}T12:00:00.000Z`;
      const about = { actorId: 2, targetType: 'run_post', targetId: '1', body: '', data: { route: '/(tabs)/feed' } };
      const told = { type: 'kudos' as const, title: `ben gave kudos to your run ${index}`, readAt: createdAt };
      data.table(notifications).insert({ ...about, ...told, personId, createdAt, updatedAt: createdAt });
    });
    this.train();
  }

  /**
   * Adds both kinds of training: workouts done alone, and sessions with the coach. Both take their
   * exercises from the table, which must not be empty.
   */
  private train(): void {
    const { data, personId, random } = this;
    const known = data.table(exercises).all();
    this.often('workouts', (date, index) => {
      const completedAt = `${date}T18:30:00.000Z`;
      const sets = [1, 2, 3].map((setNumber) => ({ setNumber, reps: 8, weightKg: 20 + Math.floor(40 * random()) }));
      const about = { reps: 8, weightKg: 40, restSec: 90, sets: sets.length, notes: '', templateSets: sets };
      // Each workout begins one exercise further on and wraps at the end of the table: index 3
      // takes those at 3 to 7, if there are that many.
      const items = [0, 1, 2, 3, 4].map((step) => ({ ...about, exerciseId: known[(index + step) % known.length]!.id }));
      const workout = addWorkout(
        data,
        { ownerId: personId, title: `Full Body ${index + 1}`, createdAt: completedAt },
        items,
      );
      // The log refers to the items of the workout by their ids, so the workout has to be added
      // before this. Every item gets the same three sets, now with the time they were completed.
      const done = itemsOf(data, workout.id).map(({ exerciseId, id }) => ({
        workoutExerciseId: id,
        exerciseId,
        sets: sets.map((set) => ({ ...set, completedAt })),
      }));
      const training = { personId, workoutId: workout.id, date, completedAt, coachId: null, exercises: done };
      data.table(workoutSessions).insert(training);
    });
    this.often('sessions', (date) => {
      const [startedAt, endedAt] = [`${date}T07:00:00.000Z`, `${date}T08:00:00.000Z`];
      const logged = { setNumber: 1, reps: 8, weightKg: 40, restSec: 60, notes: '', completedAt: endedAt };
      const trained = { ...NEW_EXERCISE, id: '1', exerciseId: known[0]!.id, logged: [logged] };
      // The same coach that `prepareLives` links to the person.
      const about = { coachId: 3, clientId: personId, durationMinutes: 60, sessionType: 'strength' } as const;
      const booked = { ...about, scheduledAt: `${date}T07:00:00`, exercises: [trained], exercisesAdded: 1 };
      const ended = { ...NEW_SESSION, ...booked, status: 'completed', startedAt, endedAt } as const;
      // `keepTraining` is given the row that the insert returns, so the session must be in its
      // table first.
      keepTraining(data, data.table(coachingSessions).insert(ended));
    });
  }
}

/** Fills a data folder for `startService`, in place of what it holds. */
export async function prepareLives(dataDir: string): Promise<void> {
  const { app, data } = await testService({ dataDir, fresh: true });
  for (const { days, username } of LIVES) {
    // Person 1 lends the password hash, so both can sign in with that person's password and
    // nothing has to be hashed here.
    const { passwordHash } = data.table(people).get(1)!;
    const about = { email: `${username}@kavel.example`, isDemoAccount: true, onboardingCompleted: true, weightKg: 70 };
    const body = { heightCm: 175, gender: 'female', dateOfBirth: '1990-05-17' } as const;
    const { id } = data.table(people).insert({ ...NEW_PERSON, ...about, ...body, username, passwordHash });
    data.table(coachLinks).insert({ coachId: 3, clientId: id, status: 'active', sharesNutrition: true });
    new Life(data, id, days).live();
  }
  // Saving starts once both lives are complete, so the thousands of inserts run before it; the app
  // is closed only after it.
  await data.startSaving();
  await app.close();
}
