import { addDays, dayOf, now } from '../../clock';
import type { Data } from '../../data';
import { bodyByScale } from '../nutrition/goals';
import type { Person } from '../people/records';
import { defineTable } from '../../table';

/** The watch and the scale that somebody has in this demo, and what their phone lets the app read. */
export interface DemoWatch {
  id: string;
  personId: number;
  /** The first night; null for somebody without a watch, whose phone only counts steps. */
  wornSince: string | null;
  /** The first day with a run or a walk. What came before is in the account already. */
  outingsSince: string;
  /**
   * What the scale shows by that day; null as long as nobody has said what they weigh. It doesn't follow the profile, or
   * the past would change with it.
   */
  weightKg: number | null;
  /** Since then no weigh-in was missed; null for somebody who skips one now and then. */
  lastMissedOn: string | null;
  /** Its nights and weights are in the account without anybody connecting it in this browser. */
  isSynced: boolean;
  /** The record types that the app may read. */
  granted: string[];
}

export const demoWatches = defineTable<DemoWatch>('demoWatches', String);

export const newWatch = ({ id, weightKg }: Pick<Person, 'id' | 'weightKg'>) => ({
  personId: id,
  weightKg,
  lastMissedOn: null,
  isSynced: false,
  granted: [],
});

/** How long people have had theirs when they first connect it. */
const USUAL_DAYS = 40;

/** None until somebody connects theirs: before, nobody has asked what they weigh. */
export function watchOf(data: Data, person: Person): Readonly<DemoWatch> | undefined {
  const table = data.table(demoWatches);
  const watch = table.find(({ personId }) => personId === person.id);
  if (watch?.weightKg !== null) return watch;
  const { weightKg } = bodyByScale(data, person);
  return weightKg === null ? watch : table.update(watch.id, { weightKg });
}

export function connectedWatch(data: Data, person: Person): Readonly<DemoWatch> {
  const since = addDays(dayOf(now()), -USUAL_DAYS);
  const { weightKg } = bodyByScale(data, person);
  return (
    watchOf(data, person) ??
    data.table(demoWatches).insert({ ...newWatch({ ...person, weightKg }), wornSince: since, outingsSince: since })
  );
}
