/** @jest-environment node */
import { addDays, daysBetween, mondayOf, weekdayOf } from '../../../clock';
import { randomFrom } from '../../../random';
import { changedGoal } from '../goals';
import type { Goal } from '../records';
import type { PlanRun } from './fitness';
import { outlook, variants } from './outlook';
import { Plan } from './plan';
import { train } from './randomRunners';
import { startFor } from './capacity';
import { currentWeek } from './week';

/** The same runners each time, so that only a change of the plan can fail. Another `SEED` finds others. */
const seed = Number(process.env.SEED) || 1;
const RUNNERS = 100;

const HARD = ['tempo', 'interval', 'long', 'race'];
const isHard = ({ runType }: { runType: string }) => HARD.includes(runType);
const kmOf = (runs: readonly PlanRun[], from: string, days: number) =>
  runs.reduce((km, { date, distanceM }) => {
    const day = daysBetween(from, date);
    return km + (day >= 0 && day < days ? distanceM / 1000 : 0);
  }, 0);

const kmIn = (sessions: { distanceKm: number; runType: string }[]) =>
  sessions.reduce((km, { distanceKm, runType }) => km + (runType === 'race' ? 0 : distanceKm), 0);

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
      if (index === 0) continue;
      const km = kmIn(week.schedule);
      const lastWeekKm = kmOf(before, addDays(week.weekStart, -7), 7);
      const { askedKm: lastAskedKm } = weeks[index - 1]!;
      const reason = week.weeklyReview?.reason;
      // Nothing jumps, and nobody is asked for more again who hasn't run what was asked.
      const most = Math.max(1.25 * Math.min(lastWeekKm, lastAskedKm), lastAskedKm);
      check(
        km <= 1.02 * most + 1.5,
        `${week.weekStart}: ${reason} of ${km} km after ${lastWeekKm}, asked for ${lastAskedKm}`,
      );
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
      // Whoever has run less than they are used to comes back by a quarter a week.
      const most = Math.max(before.targetKm * factor, Math.min(before.targetKm * 1.25, plan.levelKm), startFor(goal));
      // Hard runs come in whole minutes and repetitions, all others in half kilometres.
      check(targetKm <= most * 1.05 + 2, `${weekStart}: ${phase} of ${targetKm} km after ${before.targetKm}`);
    }

    if (problems.length > 0) throw new Error(`Runner ${runner}, ${JSON.stringify(goal)}:\n${problems.join('\n')}`);
  }
});

/** How far the long run gets before a race of so many metres. */
const LONG_KM: Record<number, number> = { 5000: 5, 10_000: 9, 21_097: 16, 42_195: 29 };
/** What somebody begins with who has never run. */
const NEW_KM = 9;

/** A healthy runner at the set-up, with or without runs, and a race so many weeks ahead. */
function racer(random: () => number, weeks: number, answers: Partial<Goal> = {}) {
  const pick = <T>(...options: T[]) => options[Math.floor(random() * options.length)]!;
  const { goal, runs } = train(random, {
    weeks: 0,
    answers: {
      goalType: 'race',
      raceDistanceM: pick(...Object.keys(LONG_KM).map(Number)),
      targetTimeS: null,
      runsPerWeek: null,
      availableDays: pick([], [], [1, 3, 5], [0, 2, 4, 6]),
      currentInjuries: [],
      pastInjuries: [],
      ...answers,
    },
  });
  const startedOn = mondayOf(goal.startedOn);
  // Three runs a week are too few for a marathon.
  if (goal.raceDistanceM! > 30_000 && goal.availableDays.length === 3) goal.availableDays = [];
  const raceDate = addDays(startedOn, 7 * weeks + pick(5, 6, 6));
  return {
    goal: { ...goal, startedOn, raceDate },
    runs: runs.filter(({ date }) => date < startedOn),
    today: startedOn,
    maxHr: 190,
    readiness: null,
  };
}

test(`with enough weeks every runner is brought to their race, and back from it (SEED=${seed})`, () => {
  const random = randomFrom(seed);
  for (let runner = 0; runner < RUNNERS; runner += 1) {
    const start = racer(random, 0);
    const longKm = LONG_KM[start.goal.raceDistanceM!]!;
    // Five per cent a week on the average, easier weeks included, then the rest before the race.
    const enough = 4 + Math.ceil(Math.log((2 * longKm) / NEW_KM) / Math.log(1.05));
    const weeks = Math.max(8, enough) + Math.floor(random() * 30);
    const raceDate = addDays(start.today, 7 * weeks + 6);
    const goal = { ...start.goal, raceDate };
    const recommended = variants({ ...start, goal }).find((variant) => variant.recommended)!;
    const { blurb, peakLongKm, progression, runsPerWeek } = recommended;
    const plan = new Plan({ ...start, goal: { ...goal, progression, runsPerWeek } });
    const problems: string[] = [];
    const check = (holds: boolean, problem: string) => holds || problems.push(problem);

    check(peakLongKm >= 0.88 * longKm, `the long run only gets to ${peakLongKm} km`);
    check(!blurb.includes('longest run'), `says: ${blurb}`);
    const volumes = plan.weeks(addDays(raceDate, 70));
    const all = volumes.map((week) => [...plan.sessionsOf(week)]);
    const before = all.flat().filter(([day, { runType }]) => day < raceDate && runType !== 'race');
    const furthest = Math.max(...before.map(([, session]) => session.distanceKm));
    const lastLong = before.findLast(([, session]) => session.distanceKm >= 0.8 * furthest)!;
    const daysAhead = daysBetween(lastLong[0], raceDate);
    check(daysAhead >= 13 && daysAhead <= 24, `the last long run is ${daysAhead} days before the race`);
    const asked = all.map((sessions) => kmIn(sessions.map(([, session]) => session)));
    const isOfBeginner = goal.ability === 'new' || goal.ability === 'beginner';
    for (const [index, km] of asked.entries()) {
      const longest = Math.max(0, ...all[index]!.flatMap(([, one]) => (one.runType === 'race' ? [] : one.distanceKm)));
      check(!isOfBeginner || longest <= 0.55 * km + 0.5 || index === weeks, `week ${index}: ${longest} of ${km} km`);
      if (index === 0) continue;
      const lastKm = asked[index - 1]! + (index === weeks + 1 ? goal.raceDistanceM! / 1000 : 0);
      // Each run is rounded to half a kilometre, in both weeks.
      const rounding = Math.max(1.5, 0.4 * all[index]!.length);
      check(km <= 1.27 * lastKm + rounding, `week ${index}: ${km} km after ${lastKm}`);
      const lately = asked.slice(Math.max(0, index - 5), index + 1);
      const isBack = volumes.slice(0, index + 1).some((week) => 'reason' in week && week.reason === 'restart');
      const isRising =
        !isBack && lately.length === 6 && lately.every((one, i) => i === 0 || one > 0.95 * lately[i - 1]!);
      check(!isRising || index > weeks, `week ${index}: no easier week in ${lately.join(' ')}`);
    }
    if (problems.length > 0) {
      throw new Error(`Runner ${runner}, ${weeks} weeks, ${recommended.key}, ${JSON.stringify(plan.goal)}:
${problems.join('\n')}\n${asked.join(' ')}`);
    }
  }
});

test(`no plan is recommended that falls short while another one reaches the race (SEED=${seed})`, () => {
  const random = randomFrom(seed);
  for (let runner = 0; runner < RUNNERS; runner += 1) {
    const start = racer(random, 4 + Math.floor(random() * 26), { pastInjuries: random() < 0.3 ? ['shin'] : [] });
    const longKm = LONG_KM[start.goal.raceDistanceM!]!;
    const all = variants(start);
    const reaches = ({ peakLongKm }: (typeof all)[number]) => peakLongKm >= 0.88 * longKm;
    const recommended = all.find((variant) => variant.recommended)!;
    const text = JSON.stringify({ goal: start.goal, all });
    if (!reaches(recommended) && all.some(reaches)) throw new Error(`Runner ${runner} is led astray: ${text}`);
    for (const variant of all) {
      const isSaid = variant.blurb.includes(`${variant.peakLongKm} km`);
      if (isSaid === reaches(variant)) throw new Error(`Runner ${runner}, ${variant.key}, isn't told: ${text}`);
    }
  }
});

test(`whoever is hurt is asked for what they run (SEED=${seed})`, () => {
  const random = randomFrom(seed);
  for (let runner = 0; runner < RUNNERS; runner += 1) {
    const km = 8 + Math.floor(random() * 30);
    const startedOn = mondayOf(addDays('2027-01-04', Math.floor(random() * 400)));
    const { goal } = train(random, { weeks: 0, answers: { currentInjuries: ['knee'], goalType: 'fitness' } });
    const runs: PlanRun[] = [];
    const asked: number[] = [];
    for (let monday = startedOn; asked.length < 16; monday = addDays(monday, 7)) {
      const plan = new Plan({
        goal: { ...goal, startedOn },
        runs: [...runs],
        today: monday,
        maxHr: 190,
        readiness: null,
      });
      asked.push(kmIn(currentWeek(plan).schedule));
      for (const day of [1, 3, 6]) {
        const distanceM = (km / 3) * 1000 * (0.95 + 0.1 * random());
        const run = { distanceM, durationS: distanceM * 0.36, runType: 'easy', avgHr: null, effort: null } as const;
        runs.push({ ...run, date: addDays(monday, day) });
      }
    }
    const most = Math.max(...asked.slice(10));
    if (most > 1.15 * km + 1) throw new Error(`Runner ${runner} runs ${km} km and is asked for ${asked.join(' ')}`);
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
    const leastKm = goal.currentInjuries.length > 0 ? 0 : Math.min(usualKm, 14);
    // The way back is longer for who is or was hurt.
    const isCareful = goal.currentInjuries.length > 0 || goal.pastInjuries.length > 0;
    const problems = [
      // Fourteen kilometres are little enough to begin with again.
      targets[back]! > Math.max(15, 0.95 * usualKm + 1.5) && 'comes back to as much as before',
      weeks[back]!.week.weeklyReview?.reason !== 'restart' &&
        weeks[back]!.week.phase === 'base' &&
        'is not welcomed back',
      Math.max(...targets.slice(back + 3)) < (isCareful ? 0.75 : 0.9) * usualKm - 1 && 'does not find back',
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
