import { addDays, mondayOf } from '../../../clock';
import type { RunType } from '../records';
import { demoRun, type DemoRun, type Outing } from './oneRun';
import type { DemoRunner } from './runners';

const TYPES: Record<string, RunType> = { e: 'easy', l: 'long', t: 'tempo', i: 'interval' };
/** Against the pace over 5 km. */
const SLOWER: Record<RunType, number> = { easy: 1.28, long: 1.28, tempo: 1.1, interval: 1.1, race: 1, walk: 2.2 };
/** Twice the distance takes a little more than twice the time. */
const ENDURANCE = 0.06;

const between = ([from, to]: [number, number], share: number) => from + (to - from) * share;

/** What somebody ran before `today`, as long as they followed no plan. Oldest first. */
export function historyOf(runner: DemoRunner, today: string, random: () => number): DemoRun[] {
  const { k5S, maxHr, phases, plan, races = [] } = runner;
  const weeks = phases.flatMap((phase) => Array.from({ length: phase.weeks }, (_, index) => ({ ...phase, index })));

  return weeks
    .flatMap(({ by, index, km, week, weeks: length }, number) => {
      const weeksAgo = weeks.length - 1 - number + (plan ? plan.weeks + 1 : 0);
      const monday = addDays(mondayOf(today), -7 * weeksAgo);
      const race = races.find((one) => one.weeksAgo === weeksAgo);
      const paceOver5k = between(k5S, number / weeks.length) / 5;
      const usualKm = between(km, index / length) * (index % 4 === 3 ? 0.75 : 1);
      const perRun = usualKm / (week.replaceAll('-', '').length + 0.7);

      return [...week].flatMap((letter, weekday): Outing[] => {
        const outing = { date: addDays(monday, weekday), by, maxHr };
        if (race && weekday === 6) {
          const [raceKm, paceSPerKm] = [race.distanceM / 1000, paceOver5k * (race.distanceM / 5000) ** ENDURANCE];
          return [{ ...outing, runType: 'race', km: raceKm, paceSPerKm, notes: race.notes ?? race.name }];
        }
        const isSkipped = random() < 0.05;
        const runType = TYPES[letter] ?? 'walk';
        // Nobody runs on the day before a race. On other free days there is a walk now and then.
        if (isSkipped !== (runType === 'walk') || (race && weekday === 5)) return [];
        const hasRain = runType === 'easy' && by === 'gps' && random() < 0.07;
        const share = runType === 'long' ? 1.7 : runType === 'walk' ? 0.6 : 1;
        return [
          {
            ...outing,
            runType,
            by: hasRain ? 'treadmill' : by,
            km: perRun * share * (0.93 + 0.14 * random()),
            paceSPerKm: paceOver5k * SLOWER[runType] * (0.98 + 0.04 * random()),
          },
        ];
      });
    })
    .filter(({ date }) => date < today)
    .map((outing) => demoRun(outing, random));
}
