import { dayOf, now } from '../../../clock';
import type { Data } from '../../../data';
import { randomFrom } from '../../../random';
import { personNamed } from '../../people/records';
import { runs, shoes } from '../records';
import { historyOf } from './history';
import { demoRun, type Outing } from './oneRun';
import { DEMO_RUNNERS, type DemoRunner } from './runners';

const LIFESPAN_KM = 700;
/** What the latest pair has run, and what makes the others due for a change. */
const [FRESH_KM, WORN_KM] = [70, 655];

/** Which shoes each run was in, by its place; the oldest runs are from before anybody kept count. */
function shoesWorn(data: Data, personId: number, outings: Outing[], names: string[]): Map<Outing, string> {
  const isOld = (index: number) => index < names.length - 2;
  const pairs = names.map((name, index) =>
    data.table(shoes).insert({ personId, name, lifespanKm: LIFESPAN_KM, retired: isOld(index) }),
  );
  const worn = new Map<Outing, string>();
  let pair = pairs.pop();
  let left = FRESH_KM;
  for (const outing of outings.toReversed()) {
    if (!pair) break;
    worn.set(outing, pair.id);
    left -= outing.km;
    if (left <= 0) {
      pair = pairs.pop();
      left = WORN_KM;
    }
  }
  return worn;
}

/** Writes something down after every third run or so, until they have said it all. */
function withNotes(outings: Outing[], { notes = {} }: DemoRunner, random: () => number): Outing[] {
  const used: Partial<Record<Outing['runType'], number>> = {};
  return outings
    .toReversed()
    .map((outing) => {
      const next = used[outing.runType] ?? 0;
      const note = notes[outing.runType]?.[next];
      if (outing.notes || !note || random() > 0.35) return outing;
      used[outing.runType] = next + 1;
      return { ...outing, notes: note };
    })
    .reverse();
}

export function seedRuns(data: Data): void {
  const today = dayOf(now());
  for (const [index, runner] of DEMO_RUNNERS.entries()) {
    const random = randomFrom(index + 1);
    const personId = personNamed(data, runner.username).id;
    const outings = withNotes(historyOf(runner, today, random), runner, random);
    const worn = shoesWorn(data, personId, outings, runner.shoes ?? []);
    for (const outing of outings) {
      data.table(runs).insert({ ...demoRun({ ...outing, shoeId: worn.get(outing) ?? null }, random), personId });
    }
  }
}
