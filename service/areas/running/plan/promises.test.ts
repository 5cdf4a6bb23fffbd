/** @jest-environment node */
import { addDays, daysBetween, mondayOf, weekdayOf } from '../../../clock';
import { changedGoal } from '../goals';
import type { Ability, Goal } from '../records';
import type { PlanRun } from './fitness';
import { outlook } from './outlook';
import { Plan, type Runner } from './plan';
import { startFor } from './capacity';
import { currentWeek, type CurrentWeek } from './week';

/** The same runners each time, so that only a change of the plan can fail. Another `SEED` finds others. */
const seed = Number(process.env.SEED) || 1;
const RUNNERS = 300;
const WEEKS = 14;

/** Numbers from 0 to 1 that are the same for the same seed (mulberry32). */
function randomFrom(start: number) {
  let state = start;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

const HARD = ['tempo', 'interval', 'long', 'race'];
const isHard = ({ runType }: { runType: string }) => HARD.includes(runType);
const kmOf = (runs: readonly PlanRun[], from: string, days: number) =>
  runs.reduce((km, { date, distanceM }) => {
    const day = daysBetween(from, date);
    return km + (day >= 0 && day < days ? distanceM / 1000 : 0);
  }, 0);

interface Life {
  answers?: Partial<Goal>;
  weeks?: number;
  /** The share of sessions that are done in a week, from 0. */
  keenIn?(week: number): number;
  /** How hard the runs may feel. */
  efforts?: (number | null)[];
}

/** Somebody with any goal, any days and any past, who then does most of what the plan says. */
function train(
  random: () => number,
  { answers: said, weeks: lived = WEEKS, keenIn, efforts = [null, 3, 5, 9] }: Life = {},
) {
  const pick = <T>(...options: T[]) => options[Math.floor(random() * options.length)]!;
  const startedOn = addDays('2027-01-04', Math.floor(random() * 400));
  const days = [0, 1, 2, 3, 4, 5, 6].filter(() => random() < 0.6);
  const answers: Partial<Goal> = {
    goalType: pick('race', 'race', 'fitness'),
    raceDistanceM: pick(5000, 10_000, 21_097, 42_195, 50_000),
    raceDate: addDays(startedOn, 1 + Math.floor(random() * 150)),
    targetTimeS: pick(null, 1500, 3000, 7200, 14_000),
    runsPerWeek: pick(null, null, 2, 3, 4, 5, 6),
    ability: pick<Ability | ''>('', 'new', 'beginner', 'intermediate', 'advanced', 'elite'),
    seedK5S: pick(null, 900, 1500, 2400),
    availableDays: days.length >= 2 ? days : [],
    progression: pick('gradual', 'steady', 'progressive'),
    currentInjuries: pick([], [], [], ['knee']),
    pastInjuries: pick([], [], ['shin']),
    ...said,
  };
  const goal = changedGoal(undefined, answers, startedOn);

  const runs: PlanRun[] = [];
  const log = (date: string, km: number, runType: PlanRun['runType']) =>
    runs.push({
      date,
      distanceM: km * 1000,
      durationS: km * (280 + random() * 140),
      runType,
      avgHr: null,
      effort: pick(...efforts),
    });
  const usualKm = pick(0, 0, 3, 6, 12);
  if (usualKm)
    for (let day = 1; day < 60; day += 1 + Math.floor(random() * 4))
      log(addDays(startedOn, -day), usualKm * (0.5 + random()), 'easy');

  const usualKeenness = 0.6 + random() * 0.4;
  const weeks: { week: CurrentWeek; runner: Runner; askedKm: number }[] = [];
  for (let today = startedOn; weeks.length < lived; today = addDays(mondayOf(today), 7)) {
    const runner = { goal, runs: [...runs], today, maxHr: 190, readiness: null };
    const plan = new Plan(runner);
    const week = currentWeek(plan);
    if (week.weekStart > today) continue;
    const volume = plan.currentWeeks().at(-1)!;
    weeks.push({ week, runner, askedKm: 'lesson' in volume ? 0 : volume.km });
    const keenness = keenIn?.(weeks.length - 1) ?? usualKeenness;
    for (const { day, distanceKm, runType } of week.schedule) {
      if (random() < keenness) log(day, distanceKm * (0.9 + random() * 0.25), runType);
    }
  }
  return { goal, runs, weeks };
}

test(`every plan keeps what the set-up promises (SEED=${seed})`, () => {
  const random = randomFrom(seed);
  for (let runner = 0; runner < RUNNERS; runner += 1) {
    const { goal, runs, weeks } = train(random);
    const problems: string[] = [];
    const check = (holds: boolean, problem: string) => holds || problems.push(problem);
    const sessions = weeks.flatMap(({ week }) => week.schedule);
    const allowed = goal.availableDays.length > 0 ? goal.availableDays : [0, 1, 2, 3, 4, 5, 6];

    for (const [index, session] of sessions.entries()) {
      const { day, distanceKm, paceHiSPerKm, paceLoSPerKm, runType } = session;
      check(allowed.includes(weekdayOf(day)) || runType === 'race', `${day} was not chosen`);
      check(distanceKm >= 1 && paceLoSPerKm! > 120 && paceHiSPerKm! > paceLoSPerKm!, `${day} can't be run`);
      if (runType === 'long') check(weekdayOf(day) >= 5 || Math.max(...allowed) < 5, `${day}: long on a weekday`);
      const wasRun = (one: { day: string; runType: string }) =>
        one.runType !== 'race' || runs.some(({ date }) => date === one.day);
      const hardBefore = sessions.slice(0, index).findLast((one) => isHard(one) && wasRun(one));
      if (isHard(session) && hardBefore) check(daysBetween(hardBefore.day, day) >= 2, `${day} follows a hard day`);
    }

    for (const { date, distanceM } of runs.filter(({ runType }) => runType === 'race')) {
      const easyUntil = addDays(date, Math.round(Math.min(distanceM, goal.raceDistanceM ?? 0) / 1609.344));
      const after = sessions.filter(({ day }) => day > date && day <= easyUntil);
      check(!after.some(isHard), `hard running after the race of ${date}`);
    }

    for (const { week } of weeks) {
      const hardDays = week.schedule.filter(isHard).map(({ day }) => day);
      for (const { day } of week.strengthDays) {
        check(allowed.includes(weekdayOf(day)) && !hardDays.includes(day), `${day} has no room for strength`);
      }
    }

    for (const [
      index,
      {
        week,
        runner: { runs: before },
      },
    ] of weeks.entries()) {
      // Until a whole week lies behind, there is only what the runner said.
      if (index < 2 || before.length === 0) continue;
      const km = week.schedule.reduce((sum, one) => sum + (one.runType === 'race' ? 0 : one.distanceKm), 0);
      const lastWeekKm = kmOf(before, addDays(week.weekStart, -7), 7);
      const firstRun = before.map(({ date }) => date).sort()[0]!;
      const weeksKnown = Math.min(4, daysBetween(mondayOf(firstRun), week.weekStart) / 7);
      const usualKm = kmOf(before, addDays(week.weekStart, -28), 28) / weeksKnown;
      const reason = week.weeklyReview?.reason;
      if (reason === 'restart') continue;
      const isHurt = goal.currentInjuries.length > 0;
      const earlier = weeks.slice(isHurt ? 0 : index - 1, index);
      const lastAskedKm = Math.max(...earlier.map(({ askedKm }) => askedKm));
      const most = Math.max(startFor(goal), 1.25 * lastWeekKm, usualKm, lastAskedKm + 1);
      check(km <= 1.02 * most + 1, `${week.weekStart}: ${reason} of ${km} km after ${lastWeekKm}, usually ${usualKm}`);
    }

    const plan = new Plan(weeks.at(-1)!.runner);
    const ahead = outlook(plan);
    const growth = { gradual: 1.04, steady: 1.08, progressive: 1.1 }[goal.progression];
    for (const [index, { phase, runsPerWeek, targetKm, weekStart }] of ahead.entries()) {
      const before = ahead[index - 1];
      if (!before || [before.phase, phase].some((one) => one === 'recovery' || one === 'race week')) continue;
      // This week may be a held one, and one more run is a step of its own.
      const isEased = before.current || before.phase === 'easier week' || runsPerWeek > before.runsPerWeek;
      const factor = ['easier week', 'taper'].includes(phase) ? 1 : isEased ? 1.25 : growth;
      // A race counts as running, and lifts what the weeks after it build upon.
      const raced = goal.raceDate !== null && goal.raceDate < weekStart && daysBetween(goal.raceDate, weekStart) < 42;
      // Whoever has run less than they are used to comes back by a quarter a week.
      const most = Math.max(before.targetKm * factor, Math.min(before.targetKm * 1.25, plan.levelKm), startFor(goal));
      // Hard runs come in whole minutes and repetitions, all others in half kilometres.
      check(raced || targetKm <= most * 1.05 + 2, `${weekStart}: ${phase} of ${targetKm} km after ${before.targetKm}`);
    }

    if (problems.length > 0) throw new Error(`Runner ${runner}, ${JSON.stringify(goal)}:\n${problems.join('\n')}`);
  }
});

test(`whoever misses weeks comes back within weeks (SEED=${seed})`, () => {
  const random = randomFrom(seed);
  for (let runner = 0; runner < RUNNERS; runner += 1) {
    const left = 4 + Math.floor(random() * 5);
    const back = left + 1 + Math.floor(random() * 8);
    const { goal, weeks } = train(random, {
      // Two or three runs a week hold only so much, before and after.
      answers: { goalType: 'fitness', availableDays: [], runsPerWeek: null },
      efforts: [null],
      weeks: back + 7,
      keenIn: (week) => (week < left || week >= back ? 1 : 0),
    });
    const targets = weeks.map(({ week }) => week.targetKm);
    const usualKm = Math.max(...targets.slice(left - 2, left + 1));
    const leastKm = Math.min(usualKm, startFor(goal));
    const problems = [
      targets[back]! > 0.95 * usualKm + 1.5 && 'comes back to as much as before',
      weeks[back]!.week.weeklyReview?.reason !== 'restart' &&
        weeks[back]!.week.phase === 'base' &&
        'is not welcomed back',
      Math.max(...targets.slice(back + 3)) < 0.9 * usualKm - 1 && 'does not find back',
      // The easier weeks and the first ones back have somewhat less.
      Math.min(...targets.slice(left)) < 0.8 * leastKm - 1.5 && 'gets less than somebody new',
      usualKm > 25 &&
        weeks.slice(left).some(({ week }) => week.schedule.some(({ distanceKm }) => distanceKm < 2)) &&
        'gets runs that are none',
    ].filter(Boolean);
    if (problems.length > 0) {
      throw new Error(`Runner ${runner}, away from week ${left} to ${back}, ${JSON.stringify(goal)}:
        ${problems.join(', ')}: ${targets.join(' ')}`);
    }
  }
});

test('a beginner runs for half an hour after nine weeks, and a missed week comes again', () => {
  const startedOn = '2027-01-04';
  const goal = changedGoal(undefined, { goalType: 'beginner' }, startedOn);
  const runs: PlanRun[] = [];
  const seen: (number | null)[] = [];
  let longestS = 0;
  let today = startedOn;
  for (; seen.length < 20; today = addDays(today, 7)) {
    const week = currentWeek(new Plan({ goal, runs, today, maxHr: 190, readiness: null }));
    if (week.graduated) break;
    seen.push(week.beginnerWeek);
    expect(week.schedule.map(({ day }) => weekdayOf(day))).toEqual([0, 2, 5]);
    expect(week.schedule.every((session) => session.paceLoSPerKm === null)).toBe(true);
    if (seen.length === 3) continue;
    for (const { day, steps } of week.schedule) {
      longestS = steps.find(({ kind }) => kind === 'work')!.durationS!;
      runs.push({ date: day, distanceM: 3000, durationS: 2400, runType: 'walk', avgHr: null, effort: null });
    }
  }
  expect(seen).toEqual([1, 2, 3, 3, 4, 5, 6, 7, 8, 9]);
  expect(longestS).toBe(30 * 60);
});
