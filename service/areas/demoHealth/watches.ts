import { addDays, dayOf, now } from '../../clock';
import type { Data } from '../../data';
import { people, personNamed, type Person } from '../people/records';
import { runsOf } from '../running/records';
import { defineTable } from '../../table';
import { finishedWorkouts } from '../home/activity';
import { keepWeighIns, weighInsOf } from '../nutrition/records';
import { keepNights, nightsOf } from '../wellness/records';
import { nightOn, weightOn } from './measurements';

/** The watch and the scale that a person of this demo has, and what their phone lets the app read. */
export interface DemoWatch {
  id: string;
  personId: number;
  /** The first night; null for somebody without a watch, whose phone only counts steps. */
  wornSince: string | null;
  /** It recorded no run before this day that the account doesn't have already. */
  recordsSince: string;
  /** Left at home on that day. */
  forgottenOn: string | null;
  /** Its nights and weights are in the account without anybody connecting it in this browser. */
  isSynced: boolean;
  /** The record types that the app may read. */
  granted: string[];
}

export const demoWatches = defineTable<DemoWatch>('demoWatches', String);

/** How long the others have had theirs when they first look. */
const USUAL_DAYS = 40;

export function watchOf(data: Data, person: Person): Readonly<DemoWatch> {
  const table = data.table(demoWatches);
  const wornSince = addDays(dayOf(now()), -USUAL_DAYS);
  return (
    table.find((watch) => watch.personId === person.id) ??
    table.insert({ ...NEW_WATCH, personId: person.id, wornSince, recordsSince: wornSince })
  );
}

const NEW_WATCH = { forgottenOn: null, isSynced: false, granted: [] };

/** A day of rest some twelve days ago, on which Ana did nothing at all. */
function restDayOf(data: Data, personId: number, today: string): string | null {
  const trained = new Set([...runsOf(data, personId), ...finishedWorkouts(data, personId)].map(({ date }) => date));
  const days = [12, 13, 11, 10, 9, 8, 7, 6].map((age) => addDays(today, -age));
  return days.find((day) => !trained.has(day)) ?? null;
}

/** Ana has worn hers for three months and Ben his for five nights. Martin swears by the one on the church tower. */
export function seedWatches(data: Data, today = dayOf(now())): void {
  const idOf = (username: string) => personNamed(data, username).id;
  const table = data.table(demoWatches);
  const synced = { ...NEW_WATCH, isSynced: true, recordsSince: today };
  const forgottenOn = restDayOf(data, idOf('ana'), today);
  table.insert({ ...synced, personId: idOf('ana'), wornSince: addDays(today, -91), forgottenOn });
  table.insert({ ...synced, personId: idOf('ben'), wornSince: addDays(today, -4) });
  table.insert({ ...NEW_WATCH, personId: idOf('coach'), wornSince: null, recordsSince: today });
}

/** Brings what has been measured since the last start, as a phone in somebody's pocket would. */
export function syncWatches(data: Data, today = dayOf(now())): void {
  for (const watch of data.table(demoWatches).filter(({ isSynced }) => isSynced)) {
    const { personId, wornSince } = watch;
    const person = data.table(people).get(personId);
    if (!person || !wornSince) continue;
    const daysAfter = (last: string | undefined) => {
      const days: string[] = [];
      for (let day = last ? addDays(last, 1) : wornSince; day <= today; day = addDays(day, 1)) days.push(day);
      return days;
    };
    const newNights = daysAfter(nightsOf(data, personId).at(-1)?.date).map((day) => nightOn(watch, day));
    keepNights(data, personId, newNights);
    const newWeights = daysAfter(weighInsOf(data, personId).at(-1)?.date).flatMap((date) => {
      const weightKg = weightOn(watch, person, date);
      return weightKg === null ? [] : { date, weightKg, isTyped: false };
    });
    keepWeighIns(data, personId, newWeights);
  }
}
