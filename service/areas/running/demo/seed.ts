import { dayOf, now } from '../../../clock';
import type { Data } from '../../../data';
import { randomFrom } from '../../../random';
import { personNamed } from '../../people/records';
import { saveGoal } from '../goals';
import { races, runs, shoes } from '../records';
import { historyOf } from './history';
import type { DemoRun } from './oneRun';
import { DEMO_RUNNERS, sundayIn, type DemoRunner } from './runners';
import { goalFrom, trainingOf } from './training';

const LIFESPAN_KM = 700;
/** What the latest pair has run, and what makes the others due for a change. */
const [FRESH_KM, WORN_KM] = [70, 655];

/** The latest runs were in the latest pair; the oldest are from before they kept count. Takes and gives newest first. */
function inShoes(data: Data, personId: number, latestRuns: DemoRun[], names: string[]): DemoRun[] {
  const pairs = names.map((name, index) =>
    data.table(shoes).insert({ personId, name, lifespanKm: LIFESPAN_KM, retired: index < names.length - 2 }),
  );
  let pair = pairs.pop();
  let leftM = FRESH_KM * 1000;
  return latestRuns.map((run) => {
    const shoeId = pair?.id ?? null;
    leftM -= run.distanceM;
    if (leftM <= 0) {
      pair = pairs.pop();
      leftM = WORN_KM * 1000;
    }
    return { ...run, shoeId };
  });
}

/** They write something down after every third run or so, until they have said it all. Takes and gives newest first. */
function withNotes(latestRuns: DemoRun[], { notes = {} }: DemoRunner, random: () => number): DemoRun[] {
  const left = new Map(Object.entries(notes).map(([runType, some]) => [runType, [...some]]));
  return latestRuns.map((run) =>
    run.notes || random() > 0.35 ? run : { ...run, notes: left.get(run.runType)?.shift() ?? '' },
  );
}

/** Runs, shoes, plans and races of the demo community. */
export function seedRunning(data: Data, today = dayOf(now())): void {
  for (const [index, runner] of DEMO_RUNNERS.entries()) {
    const random = randomFrom(index + 1);
    const personId = personNamed(data, runner.username).id;
    const history = historyOf(runner, today, random);
    const latestRuns = [...history, ...trainingOf(runner, history, today, random)].reverse();
    const worn = inShoes(data, personId, withNotes(latestRuns, runner, random), runner.shoes ?? []);
    for (const run of worn.reverse()) data.table(runs).insert({ ...run, personId });
    if (runner.plan) saveGoal(data, personId, goalFrom(runner.plan, today));
    for (const { distanceM, name, weeksAgo } of runner.races ?? []) {
      data.table(races).insert({ personId, name, distanceM, date: sundayIn(-weeksAgo, today) });
    }
    for (const { distanceM, inWeeks, name } of runner.comingRaces ?? []) {
      data.table(races).insert({ personId, name, distanceM, date: sundayIn(inWeeks, today) });
    }
  }
}
