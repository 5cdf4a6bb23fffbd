import { startConnectivityTracking } from '@/core/connectivity';
import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';
import { reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { sentRequests, server } from '@/native/http/fake';
import { queueMeal } from '@/nutrition/sync/mealActions';
import { answerLater, json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useHomeStore } from './store';

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const home = () => useHomeStore.getState();
const summary = (repairDate: string | null) => ({
  activityStreak: { currentDays: 3, repairDate, freezesRemaining: 2 },
});

beforeEach(() => startOver());
afterEach(() => jest.useRealTimers());

test('shows the day as the device kept it, and never another day', async () => {
  jest.useFakeTimers({
    now: new Date(2027, 0, 4, 8),
    doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate', 'setTimeout'],
  });
  server.answer = () => json(summary(null));
  await home().loadSummary();
  server.answer = noAnswer;
  jest.spyOn(console, 'error').mockImplementation();
  await home().loadSummary();
  expect(home()).toMatchObject({ summary: { activityStreak: { currentDays: 3 } }, hasFailed: false });

  jest.setSystemTime(new Date(2027, 0, 5, 8));
  await home().loadSummary();
  expect(home()).toMatchObject({ summary: null, hasFailed: true });
});

test('counts what was eaten without reception, and once when the server has it', async () => {
  const eaten = (todayCalories: number, todayProteinG: number) => ({ nutrition: { todayCalories, todayProteinG } });
  const log = (clientId: string, date: LocalDate) =>
    queueMeal({
      clientId,
      meal: { date, meal_type: 'lunch', name: 'Rice', calories: 500, protein_g: 12, carbs_g: 100, fat_g: 2 },
    });
  const stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  const today = localToday();
  server.answer = () => json(eaten(300, 10));
  await home().loadSummary();

  server.answer = noAnswer;
  await log('local:1', today);
  await log('local:2', addDaysIso(today, 1));
  expect(home().summary).toMatchObject(eaten(800, 22));

  server.answer = ({ method }) => json(method === 'POST' ? { id: 1 } : eaten(800, 22));
  while (useSocialOutbox.getState().entries.length > 0) await settle();
  expect(home().summary).toMatchObject(eaten(800, 22));
  await home().loadSummary();
  expect(home().summary).toMatchObject(eaten(800, 22));
  for (const end of stop) end();
});

test('a double tap on Repair spends one freeze', async () => {
  server.answer = () => json(summary('2027-01-02'));
  await home().loadSummary();
  const waiting = answerLater();
  const repairs = [home().repairStreak(), home().repairStreak()];
  await settle();
  waiting[0]!.answer({});
  await settle();
  // The button still shows the old day.
  void home().repairStreak();
  waiting[1]!.answer(summary(null));
  await Promise.all(repairs);
  expect(sentRequests.filter(({ method }) => method === 'POST')).toHaveLength(1);
  expect(home()).toMatchObject({ isRepairing: false, summary: { activityStreak: { repairDate: null } } });
});
