/** @jest-environment node */
import { addDays, mondayOf } from '../../../clock';
import { testService, type TestService } from '../../../testService';
import { people } from '../../people/records';
import { goalOf, planOf } from '../goals';
import { currentWeek } from '../plan/week';
import { goals, runs } from '../records';
import { seedRunning } from './seed';

let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

test.each([0, 1, 2, 3, 4, 5, 6])('on weekday %i Ana finds a run to do, six weeks before her race', (weekday) => {
  const { data } = service;
  for (const { id } of data.table(runs).all()) data.table(runs).remove(id);
  for (const { id } of data.table(goals).all()) data.table(goals).remove(id);
  const today = addDays(mondayOf('2026-05-06'), weekday);
  seedRunning(data, today);

  const ana = data.table(people).get(1)!;
  const week = currentWeek(planOf(data, ana, goalOf(data, ana.id)!, today));
  expect(week).toMatchObject({ weeksToRace: 6, targetAmbitious: false, fitnessFromData: true });
  const stateOn = (day: string) => week.schedule.find((one) => one.day === day);
  expect(stateOn(today)).toMatchObject({ due: true, skipped: false });
  const past = week.schedule.filter(({ day }) => day < today);
  expect(past.map(({ skipped }) => skipped)).toEqual(past.map((_, index) => index > 0 && index === past.length - 1));
});
