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
import { distanceNote } from './reach';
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
      const wasRun = (one: (typeof sessions)[number]) =>
        one.runType !== 'race' || runs.some(({ date, runType: type }) => date === one.day && type === 'race');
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

    // From the first week to the last one that can be seen from the end.
    const ahead = outlook(new Plan(weeks.at(-1)!.runner)).slice(1);
    const all = [
      ...weeks.map(({ askedKm, week }) => ({ monday: week.weekStart, askedKm, km: kmIn(week.schedule) })),
      ...ahead.map(({ phase, targetKm, weekStart }) => ({
        monday: weekStart,
        askedKm: targetKm,
        km: phase === 'race week' ? 0 : targetKm,
      })),
    ];
    for (const [index, { km, monday }] of all.entries()) {
      if (index === 0) continue;
      const lately = [1, 2, 3, 4].map((ago) =>
        Math.max(all[index - ago]?.askedKm ?? 0, kmOf(runs, addDays(monday, -7 * ago), 7)),
      );
      // A quarter more than the best of them, whatever was skipped meanwhile. Runs come in half kilometres or whole minutes.
      const mostKm = Math.max(1.25 * Math.max(...lately), startFor(goal));
      check(km <= 1.02 * mostKm + 3, `${monday}: ${km} km after ${lately.join(' ')}`);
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
    const growth = { gradual: 1.04, steady: 1.08, progressive: 1.1 }[progression];
    const kms = volumes.map((week) => ('km' in week ? week.km : 0));
    const isOfBeginner = goal.ability === 'new' || goal.ability === 'beginner';
    for (const [index, km] of kms.entries()) {
      const sessions = all[index]!.map(([, session]) => session);
      const askedKm = kmIn(sessions);
      const longest = Math.max(0, ...sessions.map((one) => (one.runType === 'race' ? 0 : one.distanceKm)));
      check(!isOfBeginner || longest <= 0.55 * km + 0.5 || index === weeks, `week ${index}: ${longest} of ${km} km`);
      // Easy runs come in half kilometres, hard ones in whole minutes.
      check(askedKm <= km + 0.25 * sessions.length + 2, `week ${index}: runs of ${askedKm} km in a week of ${km}`);
      if (index === 0) continue;
      const bestKm = Math.max(...kms.slice(Math.max(0, index - 4), index));
      check(km <= 1.25 * bestKm + 0.1, `week ${index}: ${km} km after ${bestKm}`);
      // Whoever comes from a break first catches up.
      check(km <= Math.max(...kms.slice(0, 3)) * growth ** index, `week ${index}: ${km} km is more than was chosen`);
      // Whoever has to catch up at first gets none until they have.
      const lately = kms.slice(Math.max(6, index - 5), index + 1);
      const isRising = lately.length === 6 && lately.every((one, i) => i === 0 || one > 0.95 * lately[i - 1]!);
      check(!isRising || index > weeks, `week ${index}: no easier week in ${lately.join(' ')}`);
    }
    if (problems.length > 0) {
      throw new Error(`Runner ${runner}, ${weeks} weeks, ${recommended.key}, ${JSON.stringify(plan.goal)}:
${problems.join('\n')}\n${kms.join(' ')}`);
    }
  }
});

test(`no plan is recommended that falls short while another one reaches the race (SEED=${seed})`, () => {
  const random = randomFrom(seed);
  for (let runner = 0; runner < RUNNERS; runner += 1) {
    const start = racer(random, 4 + Math.floor(random() * 26), { pastInjuries: random() < 0.3 ? ['shin'] : [] });
    const { goal, runs } = start;
    const longKm = LONG_KM[goal.raceDistanceM!]!;
    // What was run in the twelve weeks before the race counts as well.
    const ranKm = Math.max(
      0,
      ...runs.map(({ date, distanceM }) => (daysBetween(date, goal.raceDate) > 84 ? 0 : distanceM / 1000)),
    );
    const all = variants(start);
    const reaches = ({ peakLongKm }: (typeof all)[number]) => Math.max(ranKm, peakLongKm) >= 0.88 * longKm;
    const recommended = all.find((variant) => variant.recommended)!;
    const text = JSON.stringify({ goal, ranKm, all });
    if (!reaches(recommended) && all.some(reaches)) throw new Error(`Runner ${runner} is led astray: ${text}`);
    for (const variant of all) {
      const isSaid = variant.blurb.includes('Your longest run before the race');
      if (isSaid === reaches(variant)) throw new Error(`Runner ${runner}, ${variant.key}, isn't told: ${text}`);
    }
  }
});

test(`whoever misses runs gets to their race, or hears before it that they don't (SEED=${seed})`, () => {
  const random = randomFrom(seed);
  let [lives, reached] = [0, 0];
  while (lives < 25) {
    const start = racer(random, 8 + Math.floor(random() * 23));
    const { blurb, progression, runsPerWeek } = variants(start).find((variant) => variant.recommended)!;
    if (blurb.includes('Your longest run before the race')) continue;
    const goal = { ...start.goal, progression, runsPerWeek };
    const { raceDate, raceDistanceM } = goal;
    const keenness = 0.7 + 0.3 * random();
    const awayFrom = addDays(start.today, Math.floor(random() * daysBetween(start.today, raceDate)));
    const backOn = addDays(awayFrom, Math.floor(random() * 22));
    const runs = [...start.runs];
    const notes: (string | null)[] = [];
    for (let today = start.today; today < raceDate; today = addDays(today, 7)) {
      const plan = new Plan({ ...start, goal, runs: [...runs], today });
      notes.push(distanceNote(plan));
      for (const { day, distanceKm, runType } of currentWeek(plan).schedule) {
        if (day >= raceDate || (day >= awayFrom && day < backOn) || random() > keenness) continue;
        const run = { distanceM: distanceKm * 1000, durationS: distanceKm * 360, avgHr: null, effort: null };
        runs.push({ ...run, date: day, runType });
      }
    }
    const lately = runs
      .filter(({ date }) => daysBetween(date, raceDate) <= 84)
      .map(({ distanceM }) => distanceM / 1000);
    const missingKm = 0.88 * LONG_KM[raceDistanceM!]! - Math.max(...lately);
    lives += 1;
    if (missingKm <= 0) reached += 1;
    // A long run can come out half a kilometre longer than it was foreseen, as hard runs follow the pace.
    if (Math.abs(missingKm) > 0.5 && missingKm > 0 !== notes.some(Boolean)) {
      throw new Error(`Life ${lives} got to ${Math.max(...lately)} km: ${JSON.stringify({ goal, notes })}`);
    }
  }
  expect(reached).toBeGreaterThan(0.6 * lives);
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
    const isHurt = goal.currentInjuries.length > 0;
    const leastKm = isHurt ? 0 : Math.min(usualKm, 14);
    const problems = [
      // Fourteen kilometres are little enough to begin with again.
      targets[back]! > Math.max(15, 0.95 * usualKm + 1.5) && 'comes back to as much as before',
      weeks[back]!.week.weeklyReview?.reason !== 'restart' &&
        weeks[back]!.week.phase === 'base' &&
        'is not welcomed back',
      // Whoever is hurt goes on with what they run.
      !isHurt && Math.max(...targets.slice(back + 3)) < 0.9 * usualKm - 1 && 'does not find back',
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
