import { addDays, dayOf, now } from '../../clock';
import type { Data } from '../../data';
import { trainedWorkouts } from '../home/activity';
import { keepWeighIns, weighInsOf } from '../nutrition/records';
import { personNamed } from '../people/records';
import { runsOf } from '../running/records';
import { keepNights, nightsOf } from '../wellness/records';
import { nightOn, weightOn } from './measurements';
import { demoWatches, newWatch } from './records';

/** A day of rest, some twelve days ago where there is one. Without a weigh-in on it, it parts two streaks. */
function restDayOf(data: Data, personId: number, today: string): string | null {
  const trained = new Set([...runsOf(data, personId), ...trainedWorkouts(data, personId)].map(({ date }) => date));
  const days = [12, 13, 11, 10, 9, 8, 7, 6].map((age) => addDays(today, -age));
  return days.find((day) => !trained.has(day)) ?? null;
}

/** Ana has worn hers for three months and Ben his for five nights; the coach has none. */
export function seedWatches(data: Data, today = dayOf(now())): void {
  const table = data.table(demoWatches);
  const [ana, ben, coach] = [personNamed(data, 'ana'), personNamed(data, 'ben'), personNamed(data, 'coach')];
  const synced = { isSynced: true, outingsSince: today };
  const lastMissedOn = restDayOf(data, ana.id, today);
  table.insert({ ...newWatch(ana), ...synced, wornSince: addDays(today, -91), lastMissedOn });
  table.insert({ ...newWatch(ben), ...synced, wornSince: addDays(today, -4) });
  table.insert({ ...newWatch(coach), outingsSince: today, wornSince: null });
}

function daysFrom(first: string, last: string): string[] {
  const days: string[] = [];
  for (let day = first; day <= last; day = addDays(day, 1)) days.push(day);
  return days;
}

/** Brings what has been measured since the last start, as a phone in somebody's pocket would. */
export function syncWatches(data: Data, today = dayOf(now())): void {
  for (const watch of data.table(demoWatches).filter(({ isSynced }) => isSynced)) {
    const { personId, wornSince } = watch;
    const daysAfter = (latest: { date: string } | undefined) =>
      daysFrom(latest ? addDays(latest.date, 1) : (wornSince ?? today), today);
    const nights = daysAfter(nightsOf(data, personId).at(-1)).map((day) => nightOn(watch, day));
    const weights = daysAfter(weighInsOf(data, personId).at(-1)).flatMap((date) => {
      const weightKg = weightOn(watch, date);
      return weightKg === null ? [] : { date, weightKg, isTyped: false };
    });
    keepNights(data, personId, nights);
    keepWeighIns(data, personId, weights);
  }
}
