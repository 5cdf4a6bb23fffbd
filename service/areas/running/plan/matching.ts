import type { Goal } from '../records';
import type { PlanRun } from './fitness';
import { sum } from './history';
import type { Session } from './sessions';

/** A run that has this share of its session is a whole one. */
export const WHOLE_SHARE = 0.8;
/** A run stays with its own day's session unless another one fits it this much better. */
const OTHER_DAY = 0.6;

/** All that was run on a day. */
export interface Outing {
  distanceM: number;
  durationS: number;
  isHard: boolean;
}

export const outingOf = (runs: readonly PlanRun[]): Outing => ({
  distanceM: sum(runs.map((run) => run.distanceM)),
  durationS: sum(runs.map((run) => run.durationS)),
  isHard: runs.some(({ runType }) => runType === 'tempo' || runType === 'interval' || runType === 'race'),
});

export const shareOf = ({ distanceM, durationS }: Outing, { distanceKm, timeS }: Session): number =>
  timeS === null ? distanceM / 1000 / distanceKm : durationS / timeS;

/** Whether a run of one day can count for the session of another. */
function canMove(outing: Outing, session: Session): boolean {
  const isHard = session.runType === 'tempo' || session.runType === 'interval';
  return session.runType !== 'race' && (!isHard || outing.isHard) && shareOf(outing, session) >= WHOLE_SHARE;
}

/** Which of a week's sessions each day's running counts for: the one that it fits best. By the session's day. */
export function matchRuns(
  sessions: readonly { day: string; session: Session }[],
  outings: ReadonlyMap<string, Outing>,
  { changedOn, startedOn }: Pick<Goal, 'changedOn' | 'startedOn'>,
): Map<string, Outing> {
  const pairs = [...outings].flatMap(([ranOn, outing]) =>
    sessions.flatMap(({ day, session }) => {
      const isOwnDay = day === ranOn;
      // What was run before the plan can't be part of it, and what can't be missed needs nobody to make up for it.
      const isOpen = ranOn >= startedOn && (day >= changedOn || ranOn < changedOn);
      if (!isOwnDay && !(isOpen && canMove(outing, session))) return [];
      return { day, ranOn, outing, misfit: Math.abs(Math.log(shareOf(outing, session))) + (isOwnDay ? 0 : OTHER_DAY) };
    }),
  );
  const found = new Map<string, Outing>();
  const counted = new Set<string>();
  for (const { day, outing, ranOn } of pairs.sort((a, b) => a.misfit - b.misfit)) {
    if (found.has(day) || counted.has(ranOn)) continue;
    found.set(day, outing);
    counted.add(ranOn);
  }
  return found;
}
