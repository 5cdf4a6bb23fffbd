import { addDays, mondayOf } from '../../../clock';
import { changedGoal } from '../goals';
import { Plan } from '../plan/plan';
import type { Goal } from '../records';
import { demoRun, type DemoRun } from './oneRun';
import type { DemoRunner } from './runners';

/** What somebody with a plan chose, on the day on which it began. */
export const goalFrom = ({ answers, weeks }: NonNullable<DemoRunner['plan']>, today: string): Goal =>
  changedGoal(undefined, answers(today), addDays(mondayOf(today), -7 * weeks));

/** The sessions that they ran before `today`: each week as the plan had it then, after all the runs before it. */
export function trainingOf(runner: DemoRunner, history: DemoRun[], today: string, random: () => number): DemoRun[] {
  const { maxHr, plan } = runner;
  if (!plan) return [];
  const goal = goalFrom(plan, today);
  const done: DemoRun[] = [];
  for (let monday = goal.startedOn; monday <= today; monday = addDays(monday, 7)) {
    const then = new Plan({ goal, runs: [...history, ...done], today: monday, maxHr, readiness: null });
    const sessions = [...then.sessionsOf(then.weeks(monday).at(-1)!)].filter(([date]) => date < today);
    const isBehind = plan.isBehind && mondayOf(today) === monday && sessions.length > 1;
    for (const [index, [date, session]] of sessions.entries()) {
      const toGo = sessions.length - 1 - index;
      if (isBehind && toGo === 0) continue;
      const isShort = isBehind && toGo === 1 && index > 0;
      const { distanceKm, runType, timeS, wholePace } = session;
      const paceSPerKm = wholePace ? (wholePace[0] + wholePace[1]) / 2 : (timeS ?? 0) / distanceKm;
      const outing = {
        date,
        runType,
        by: plan.by,
        maxHr,
        km: distanceKm * (isShort ? 0.6 : 1),
        paceSPerKm: paceSPerKm * (0.975 + 0.03 * random()),
        notes: isShort ? 'Calf was tight, turned back early.' : '',
      };
      done.push(demoRun(outing, random));
    }
  }
  return done;
}
