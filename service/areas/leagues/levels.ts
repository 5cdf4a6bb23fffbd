import { addDays } from '../../clock';
import type { Data } from '../../data';
import { people, type Person } from '../people/records';
import { runs } from '../running/records';
import { defineTable, once } from '../../table';
import { nights } from '../wellness/records';
import { workoutSessions } from '../workouts/sessions';
import { isNobodysAccount } from './habits';
import { tellOfLevel } from './news';
import { trainingsOf } from './trainings';
import { levelAt, xpOf } from './xp';

/** What somebody had earned by the end of a day; what they trained up to then doesn't count again. */
export interface EarlierXp {
  id: string;
  personId: number;
  day: string;
  xp: number;
}

export const earlierXp = defineTable<EarlierXp>('earlierXp', String);

/** By somebody's runs, workouts and nights, which all their points come from: until one of them changes. */
const earned = once((_runs, _workouts, _nights) => new Map<string, number>());

function xpSince(data: Data, person: Person, from: string): number {
  const known = earned(
    data.table(runs).having('personId', person.id),
    data.table(workoutSessions).having('personId', person.id),
    data.table(nights).having('personId', person.id),
  );
  const xp = known.get(from) ?? xpOf(trainingsOf(data, [person], from, '9999').get(person.id)!);
  known.set(from, xp);
  return xp;
}

/** Their lifetime level. It never falls, not even when they delete what they earned it with. */
export function levelOf(data: Data, person: Person): ReturnType<typeof levelAt> {
  // What they train is made up anew at each look, so it has no beginning to count from.
  if (isNobodysAccount(person)) return { ...levelAt(0), level: person.level };
  const earlier = data.table(earlierXp).having('personId', person.id)[0];
  const from = earlier ? addDays(earlier.day, 1) : '';
  const reached = levelAt((earlier?.xp ?? 0) + xpSince(data, person, from));
  return reached.level >= person.level
    ? reached
    : { level: person.level, levelXp: 0, levelXpNeeded: reached.levelXpNeeded };
}

/** Call it whenever somebody has finished something: whoever reaches a new level by it hears of it. */
export function raiseLevel(data: Data, person: Person): void {
  const { level } = levelOf(data, person);
  if (level <= person.level) return;
  data.table(people).update(person.id, { level });
  tellOfLevel(data, person, level);
}
