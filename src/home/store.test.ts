/*
 * Drives the home store against a fake server, together with the real diary and the real queue of
 * unsent changes. Each test sets what the server answers, calls the stores as the screens would,
 * lets pending work settle and then reads the summary. The tests about meals start connectivity
 * tracking and the automatic flush themselves, and have to stop both again. The sums are chosen so
 * that a meal left out or counted twice gives another total.
 */
import { startConnectivityTracking } from '@/core/connectivity';
import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';
import { reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { useNutritionStore } from '@/nutrition/store';
import type { MealDraft } from '@/nutrition/records';
import { queueMeal } from '@/nutrition/sync/mealActions';
import { answerLater, json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useHomeStore } from './store';

// The app counts as active in all of these tests, and no change of that is ever reported.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const home = () => useHomeStore.getState();
const summary = (repairDate: string | null) => ({
  activityStreak: { currentDays: 3, repairDate, freezesRemaining: 2 },
});

beforeEach(() => startOver());
afterEach(() => jest.useRealTimers());

test('shows the day as the device kept it, and never another day', async () => {
  // The clock stands at 8:00 on 4 January 2027, local time, as months count from 0. The timers and
  // microtask functions listed here stay real, because requests and storage would otherwise never
  // get their turn.
  jest.useFakeTimers({
    now: new Date(2027, 0, 4, 8),
    doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate', 'setTimeout'],
  });
  server.answer = () => json(summary(null));
  await home().loadSummary();
  // From here on nothing answers, so the second load of the same day has to come from what the
  // first one left on the device. That counts as success: hasFailed stays false.
  server.answer = noAnswer;
  jest.spyOn(console, 'error').mockImplementation();
  await home().loadSummary();
  expect(home()).toMatchObject({ summary: { activityStreak: { currentDays: 3 } }, hasFailed: false });

  // On the next day the kept summary no longer fits the date asked for. The store shows nothing
  // and reports the failure, and does not pass off yesterday's streak as today's.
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

  // Both meals wait in the queue, but only the first is dated today: 300 + 500 = 800 kcal and 10 +
  // 12 = 22 g of protein. Tomorrow's meal must not add to either.
  server.answer = noAnswer;
  await log('local:1', today);
  await log('local:2', addDaysIso(today, 1));
  expect(home().summary).toMatchObject(eaten(800, 22));

  // The server's own total now includes the sent meal. If the store still added its local one on
  // top, it would show 1300 kcal.
  server.answer = ({ method }) => json(method === 'POST' ? { id: 1 } : eaten(800, 22));
  while (useSocialOutbox.getState().entries.length > 0) await settle();
  expect(home().summary).toMatchObject(eaten(800, 22));
  // One more load shows that the meal is not added again once the queue has been empty for a
  // while.
  await home().loadSummary();
  expect(home().summary).toMatchObject(eaten(800, 22));
  for (const end of stop) end();
});

describe('what was eaten today', () => {
  const today = localToday();
  const rice = { id: '7', date: today, mealType: 'lunch', name: 'Rice', createdAt: '2027-01-01T08:00:00Z' };
  const soup = { date: today, meal_type: 'dinner', name: 'Soup', calories: 200, protein_g: 5, carbs_g: 20, fat_g: 2 };
  const calories = () => home().summary?.nutrition?.todayCalories;
  const nutrition = () => useNutritionStore.getState();
  /** The server with one meal more, which came without a `clientId`, or none. */
  const answerWith = (arrived: (MealDraft & Record<string, unknown>)[]) => {
    // Both addresses answer from the same list, so Home's total and the diary agree: the rice
    // alone makes 300 kcal, and with the soup it is 500. Whatever is not a GET gets no answer,
    // which leaves changes unsent.
    server.answer = ({ method, url }) => {
      if (method !== 'GET') return noAnswer();
      const meals = [{ ...rice, calories: 300 }, ...arrived];
      if (url.includes('/home/')) {
        return json({ nutrition: { todayCalories: meals.reduce((sum, meal) => sum + meal.calories, 0) } });
      }
      return json(url.includes('/meals/') ? meals : {});
    };
  };
  let stop: (() => void)[] = [];
  // What still waits at the end of a test stays with its account.
  let viewerId = 1;
  beforeEach(async () => {
    // This runs after the outer startOver and replaces its viewer, the first test here being
    // viewer 2.
    startOver(++viewerId);
    for (const level of ['warn', 'error'] as const) jest.spyOn(console, level).mockImplementation();
    stop = [startConnectivityTracking(), startOutboxAutoFlush()];
    await reloadOutboxForViewer();
    // Every test below starts from a diary and a summary that both know the rice at 300 kcal.
    answerWith([]);
    await nutrition().fetchMeals(today);
    await home().loadSummary();
  });
  afterEach(() => stop.forEach((end) => end()));

  test('follows what is changed and deleted without reception', async () => {
    // Nothing reaches the server in this test, so each total is worked out on the device: the rice
    // goes from 300 to 450, the soup makes it 650, and without the rice 200 are left.
    server.answer = noAnswer;
    await nutrition().updateMeal('7', { calories: 450 });
    expect(calories()).toBe(450);
    await nutrition().addMeal(soup);
    expect(calories()).toBe(650);
    await nutrition().deleteMeal('7');
    expect(calories()).toBe(200);
  });

  test('counts a meal once whose answer was lost', async () => {
    server.answer = noAnswer;
    await nutrition().addMeal(soup);
    // The meal has to be marked as failed before the server turns out to have it; otherwise the
    // test would not cover a lost answer.
    while (useSocialOutbox.getState().entries[0]?.status !== 'failed') await settle();
    // The server lists the soup under its own id and without a clientId, so it has to be
    // recognised by other means as the one still queued. Counted once it gives 300 + 200 = 500,
    // counted twice 700.
    answerWith([{ ...soup, mealType: 'dinner', id: '8', createdAt: new Date().toISOString() }]);
    await home().loadSummary();
    await settle();
    expect(calories()).toBe(500);
  });

  test('is there after a start without reception, though Home was not open since', async () => {
    server.answer = ({ method }) => json(method === 'POST' ? { ...soup, mealType: 'dinner', id: '8' } : {});
    await nutrition().addMeal(soup);
    while (useSocialOutbox.getState().entries.length > 0) await settle();
    await settle();
    // Only memory is cleared, so the 500 must come from storage: the summary of 300 as it was
    // loaded before, and the soup of 200 that was sent after it.
    resetInMemoryAccountState();
    server.answer = noAnswer;
    await home().loadSummary();
    await settle();
    expect(calories()).toBe(500);
  });
});

test('a double tap on Repair spends one freeze', async () => {
  server.answer = () => json(summary('2027-01-02'));
  await home().loadSummary();
  const waiting = answerLater();
  // Both calls start before any answer is in, and the second must notice the first by the store's
  // flag alone.
  const repairs = [home().repairStreak(), home().repairStreak()];
  await settle();
  // The first waiting request is the repair, and the second is the reload of the summary that
  // follows it.
  waiting[0]!.answer({});
  await settle();
  // The button still shows the old day.
  void home().repairStreak();
  waiting[1]!.answer(summary(null));
  await Promise.all(repairs);
  expect(sentRequests.filter(({ method }) => method === 'POST')).toHaveLength(1);
  expect(home()).toMatchObject({ isRepairing: false, summary: { activityStreak: { repairDate: null } } });
});

test('a repaired day whose answer was lost is no failure, though the server refuses to repair it again', async () => {
  let repairDate: string | null = '2027-01-02';
  // The first POST repairs the day and then loses its answer, and a second one would get a 409.
  // The test passes only if the store finds out from a fresh summary that the day is no longer on
  // offer.
  server.answer = ({ method }) => {
    if (method !== 'POST') return json(summary(repairDate));
    if (repairDate === null) return json({ detail: 'This day is repaired already.' }, 409);
    repairDate = null;
    return noAnswer();
  };
  await home().loadSummary();
  await home().repairStreak();
  expect(home().summary).toMatchObject({ activityStreak: { repairDate: null } });
});
