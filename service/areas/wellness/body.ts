import { addDays } from '../../clock';
import type { Data } from '../../data';
import type { Person } from '../people/records';
import type { Readiness as PlanReadiness } from '../running/plan/plan';
import { runs } from '../running/records';
import { isWornOut, latestReadiness } from './readiness';
import { nights } from './records';
import type { Body } from './signals';

/** The longest look back from a day: what was usual in the month before it. */
const REMEMBERED_DAYS = 30;

/** All that the scores of the last `days` days need. */
export function bodyOf(data: Data, personId: number, today: string, days = 7): Body {
  const since = addDays(today, -REMEMBERED_DAYS - days);
  const recent = ['personId', personId, 'date', since, today] as const;
  return { nights: data.table(nights).between(...recent), runs: data.table(runs).between(...recent) };
}

/** What the running plan knows of somebody's recovery; null without a score. */
export function readinessForPlan(data: Data, person: Person, today: string): PlanReadiness | null {
  const body = bodyOf(data, person.id, today);
  const { band, running, score } = latestReadiness(body, today);
  if (score === null) return null;
  return { band, note: running.note, holdsVolume: person.readinessModulation && isWornOut(body, today) };
}
