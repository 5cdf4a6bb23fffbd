import { daysBetween } from '../../clock';
import { randomFrom } from '../../random';
import type { Person } from '../people/records';
import type { Training } from './xp';

/** The people of the demo community whom nobody signs in as. */
export const isNobodysAccount = ({ isDemoAccount, passwordHash }: Person) => passwordHash === null && !isDemoAccount;

const MINUTES_PER_KM = { beginner: 7, intermediate: 6, advanced: 5.2, elite: 4.6, '': 6.5 };

/**
 * What somebody whom nobody signs in as does on a day, by how often and what they say they train. It is the same at
 * every look, so that the boards stay alive for as long as the service runs and nothing has to be stored.
 */
export function habitOn({ experienceLevel, id, primarySport, trainingDaysPerWeek }: Person, date: string): Training[] {
  const random = randomFrom(id * 100_000 + daysBetween('2020-01-01', date));
  if (random() * 7 > (trainingDaysPerWeek ?? 3)) return [];
  const sports = primarySport.split(',');
  const isRun = sports.includes('running') && random() < 1.2 / sports.length;
  const minutes = Math.round(20 + 45 * random());
  const effort = 2 + Math.floor(6 * random());
  const runKm = isRun ? minutes / MINUTES_PER_KM[experienceLevel] : 0;
  const source = isRun ? 'run' : 'workout';
  return [{ date, source, minutes, effort, isSelfReported: false, isPossible: true, runKm }];
}
