/*
 * Turns the made-up measurements of a demo watch into lists of health records, one list for each
 * record type. `phoneRecords` walks from the first day to today and hands each day to one `Phone`,
 * whose methods append to the `records` they share. Some nights and all walks are written twice,
 * by two apps and over slightly different spans, so a reader meets overlapping records. Ids are
 * built from the date, which makes them the same again in a later call.
 */
import { addDays, momentOn } from '../../clock';
import type { DemoRun } from '../running/demo/oneRun';
import { metresBetween } from '../running/demo/ways';
import { nightOn, outingOn, stepsOn, weightOn } from './measurements';
import type { DemoWatch } from './records';

/** Records as `readRecords` of react-native-health-connect gives them. */
type HealthRecord = { time: string } | { startTime: string; endTime: string };
/**
 * A type of which nothing was added has no key at all, rather than an empty list.
 */
export type HealthRecords = Record<string, HealthRecord[]>;

const WATCH_APP = 'com.example.demowatch';
/** Writes down by itself what it takes for a night or a walk, whether a watch has done so or not. */
const PHONE_APP = 'com.google.android.apps.fitness';

const EXERCISE = { run: 56, walk: 79 };
const MINUTE_MS = 60_000;

/**
 * Leaves `moment` as it is; negative milliseconds go back in time.
 */
const later = (moment: Date, milliseconds: number) => new Date(moment.getTime() + milliseconds);
const span = (start: Date, end: Date) => ({ startTime: start.toISOString(), endTime: end.toISOString() });

/** Which app wrote it down. */
const written = (id: string, dataOrigin = WATCH_APP) => ({ metadata: { id, dataOrigin } });

/**
 * 5000 metres give 5 kilometres and about 3.11 miles.
 */
const lengthOf = (metres: number) => ({
  inMeters: metres,
  inKilometers: metres / 1000,
  inMiles: metres / 1609.344,
  inInches: metres / 0.0254,
  inFeet: metres / 0.3048,
});
const massOf = (kg: number) => ({
  inGrams: kg * 1000,
  inKilograms: kg,
  inMilligrams: kg * 1e6,
  inMicrograms: kg * 1e9,
  inOunces: kg / 0.028349523125,
  inPounds: kg / 0.45359237,
});

class Phone {
  readonly records: HealthRecords = {};

  add<T extends HealthRecord>(type: string, record: T): void {
    (this.records[type] ??= []).push(record);
  }

  addNight(watch: DemoWatch, date: string): void {
    const { hrvRmssdMs, restingHr, sleepMinutes } = nightOn(watch, date);
    const wake = momentOn(date, 6 * 60 + 35);
    // Counted back from waking at 6:35, so 450 minutes begin at 23:05 the evening before `date`.
    const sleep = later(wake, -sleepMinutes! * MINUTE_MS);
    this.add('SleepSession', { ...span(sleep, wake), ...written(`night-${date}`) });
    // On days of the month that 3 divides, the phone has a night too, inside that of the watch:
    // 23:30 to 6:25 for 23:05 to 6:35. Adding both up would count the sleep nearly twice.
    if (Number(date.slice(-2)) % 3 === 0) {
      const guess = span(later(sleep, 25 * MINUTE_MS), later(wake, -10 * MINUTE_MS));
      this.add('SleepSession', { ...guess, ...written(`guessed-night-${date}`, PHONE_APP) });
    }
    // Readings 100, 200 and 300 minutes into the night, spread around its value: 50 becomes 44, 50
    // and 56.5.
    for (const [index, share] of [0.88, 1, 1.13].entries()) {
      const time = later(sleep, (index + 1) * 100 * MINUTE_MS).toISOString();
      const heartRateVariabilityMillis = Math.round(hrvRmssdMs! * share * 10) / 10;
      this.add('HeartRateVariabilityRmssd', { time, heartRateVariabilityMillis, ...written(`hrv-${date}-${index}`) });
    }
    const resting = { time: wake.toISOString(), beatsPerMinute: restingHr! };
    this.add('RestingHeartRate', { ...resting, ...written(`resting-${date}`) });
    // Thirteen hourly samples, from 9:00 to 21:00, lie 12 to 22 beats above the resting rate: 72,
    // 79 and 75 first for a resting rate of 60.
    const [nine, ten] = [momentOn(date, 9 * 60), momentOn(date, 22 * 60)];
    const samples = Array.from({ length: 13 }, (_, hour) => ({
      time: later(nine, hour * 60 * MINUTE_MS).toISOString(),
      beatsPerMinute: restingHr! + 12 + ((hour * 7) % 11),
    }));
    this.add('HeartRate', { ...span(nine, ten), samples, ...written(`hearts-${date}`) });
  }

  /** Hour by hour today, so that they grow, and in one piece on earlier days. */
  addSteps(watch: DemoWatch, date: string, isToday: boolean): void {
    const hours = stepsOn(watch, date);
    const start = momentOn(date, 7 * 60);
    const pieces = isToday ? hours : [hours.reduce((sum, count) => sum + count, 0)];
    // One hour for each piece today; on earlier days the single piece spans all the hours.
    const length = (hours.length / pieces.length) * 60 * MINUTE_MS;
    for (const [index, count] of pieces.entries()) {
      const piece = span(later(start, index * length), later(start, (index + 1) * length));
      this.add('Steps', { ...piece, count, ...written(`steps-${date}-${index}`, PHONE_APP) });
    }
  }

  addOuting(run: DemoRun): void {
    const { avgHr, date, distanceM, durationS, elevationGainM, route, runType } = run;
    const start = momentOn(date, 6 * 60 + 45);
    const end = later(start, durationS * 1000);
    const whole = span(start, end);
    const exerciseType = runType === 'walk' ? EXERCISE.walk : EXERCISE.run;
    let metres = 0;
    const points = route.map((point, index) => {
      metres += index > 0 ? metresBetween(route[index - 1]!, point) : 0;
      // Spreads the time evenly over the distance: in 5 km of 1500 seconds, the point at 2000
      // metres comes after 600. The cap keeps a route that measures longer from running past the
      // end. `distanceM` must be above zero, or the date is invalid and `toISOString` throws.
      const time = later(start, (durationS * 1000 * Math.min(metres, distanceM)) / distanceM).toISOString();
      return { time, latitude: point[0], longitude: point[1] };
    });
    const exerciseRoute = { type: 'DATA', route: points };
    this.add('ExerciseSession', { ...whole, exerciseType, exerciseRoute, ...written(`outing-${date}`) });
    if (runType === 'walk') {
      const guess = span(later(start, 4 * MINUTE_MS), end);
      const noRoute = { exerciseType, exerciseRoute: { type: 'NO_DATA', route: [] } };
      this.add('ExerciseSession', { ...guess, ...noRoute, ...written(`guessed-outing-${date}`, PHONE_APP) });
    }
    this.add('Distance', { ...whole, distance: lengthOf(distanceM), ...written(`distance-${date}`) });
    this.add('ElevationGained', { ...whole, elevation: lengthOf(elevationGainM), ...written(`climb-${date}`) });
    // One sample for each full minute, within 3 beats of the average: 147, 152, 150 for an average
    // of 150.
    const samples = Array.from({ length: Math.floor(durationS / 60) }, (_, minute) => ({
      time: later(start, minute * MINUTE_MS).toISOString(),
      beatsPerMinute: avgHr! + ((minute * 5) % 7) - 3,
    }));
    this.add('HeartRate', { ...whole, samples, ...written(`outing-hearts-${date}`) });
  }
}

/** All that the person's phone holds on a day. */
export function phoneRecords(watch: DemoWatch, today: string): HealthRecords {
  const phone = new Phone();
  const { wornSince } = watch;
  // Dates written as year, month and day compare correctly as text. Without `wornSince` it covers
  // today and the 30 days before.
  for (let date = wornSince ?? addDays(today, -30); date <= today; date = addDays(date, 1)) {
    phone.addSteps(watch, date, date === today);
    // The phone counts steps without a watch; everything below needs one that is worn.
    if (!wornSince) continue;
    phone.addNight(watch, date);
    const weightKg = weightOn(watch, date);
    const time = momentOn(date, 7 * 60).toISOString();
    if (weightKg !== null) phone.add('Weight', { time, weight: massOf(weightKg), ...written(`weight-${date}`) });
    const outing = outingOn(watch, date);
    if (outing) phone.addOuting(outing);
  }
  return phone.records;
}
