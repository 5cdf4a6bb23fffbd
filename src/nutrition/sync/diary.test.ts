/** @jest-environment node */
import { startConnectivityTracking } from '@/core/connectivity';
import {
  discardFailedAction,
  reloadOutboxForViewer,
  startOutboxAutoFlush,
  tryActionAgain,
  useSocialOutbox,
} from '@/core/queue/store';
import { addDaysIso, localToday } from '@/core/localDate';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import type { HttpRequest } from '@/native/http/types';
import { json, noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import type { MealDraft } from '../records';
import { useNutritionStore } from '../store';

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const { handle, askAs } = useService('ana');

/** Each test has days of its own, long before the demo's meals. */
let day = '2001-01-01';
/**
 * Used as the day of the month: the first test gets 2001-02-01 and 2001-03-01, the second
 * 2001-02-02 and 2001-03-02. It therefore has to stay within the 28 days that February has in
 * 2001.
 */
let dayNumber = 0;
let nextDay = '2001-03-01';

const store = () => useNutritionStore.getState();
const waiting = () => useSocialOutbox.getState().entries;
/**
 * Goes on for as long as the outbox has an entry. An action that is refused and not tried again or
 * discarded would hold the test here until it times out.
 */
const isSent = async () => {
  while (waiting().length > 0) await settle();
};
const names = () => store().meals.map(({ name }) => name);
/**
 * Asks the service itself and not the store, so it tells what has really been saved, whatever the
 * outbox still shows. The default day is read at the time of the call, after beforeEach has set
 * it.
 */
const onServer = async (date = day) => {
  const ask = await askAs('ana');
  const { body } = await ask(`GET /api/nutrition/meals/?date=${date}`);
  return body as { id: string; name: string; calories: number; time: string | null }[];
};
const porridge = (changes: Partial<MealDraft> = {}): MealDraft => ({
  date: day,
  time: '07:30',
  meal_type: 'breakfast',
  name: 'Porridge',
  calories: 300,
  protein_g: 10,
  carbs_g: 50,
  fat_g: 6,
  ...changes,
});
/** The server gets the request, and its answer is lost. */
const loseAnswer = async (request: HttpRequest) => {
  await handle(request);
  return noAnswer();
};
/**
 * Both reads start together. A failed read of the meals is only logged by the store, but one of
 * the summary can reject, which is why a test that opens a day it has never read catches the
 * error.
 */
const openDay = (date = day) => Promise.all([store().fetchMeals(date), store().fetchSummary(date)]);

let stop: (() => void)[] = [];
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(console, 'error').mockImplementation(() => {});
  dayNumber += 1;
  [day, nextDay] = ['02', '03'].map((month) => `2001-${month}-${String(dayNumber).padStart(2, '0')}`) as [
    string,
    string,
  ];
  // The order matters: the automatic sending comes last, so that a test can end it alone with
  // `stop.pop()`.
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  await openDay();
});
afterEach(() => stop.forEach((end) => end()));

it('counts at once what is logged, changed, moved and drunk, and over each answer until the server has it', async () => {
  await store().addMeal(porridge());
  await isSent();
  const { id } = store().meals[0]!;

  // Reads are answered and writes are not, so the server keeps telling of the old Porridge while
  // the changes wait. What is shown has to be its answer with the waiting actions laid over it.
  server.answer = (request) => (request.method === 'GET' ? handle(request) : noAnswer());
  await store().addMeal(porridge({ name: 'Apple', calories: 80.5 }));
  await store().updateMeal(id, { name: 'Oats' });
  await store().updateMeal(id, { calories: 320 });
  await store().setWater(day, 2);
  await store().setWater(day, 3);
  // The first round looks at what the actions did at once, the second at the same after the server
  // has been read again. The calories are 320 + 80.5 = 400.5, and the protein is 10 for each of
  // the two meals.
  for (let reading = 0; reading < 2; reading++) {
    expect(names()).toEqual(['Oats', 'Apple']);
    expect(store().summary).toMatchObject({ calories: 400.5, protein_g: 20, meal_count: 2, water_glasses: 3 });
    await openDay();
  }
  await store().updateMeal(id, { date: nextDay });
  expect([names(), store().summary?.calories]).toEqual([['Apple'], 80.5]);

  server.answer = handle;
  await isSent();
  expect(await onServer()).toMatchObject([{ name: 'Apple' }]);
  expect(await onServer(nextDay)).toMatchObject([{ id, name: 'Oats', calories: 320, time: '07:30' }]);
  await openDay();
  expect([names(), store().summary?.water_glasses]).toEqual([['Apple'], 3]);
});

it('has a meal once whose answer was lost, with what was changed meanwhile', async () => {
  server.answer = loseAnswer;
  await store().addMeal(porridge());
  // The server has the meal by now, but this device only knows that the create failed. The change
  // that follows therefore goes into the waiting create and not into an update of its own.
  while (waiting()[0]?.status !== 'failed') await settle();
  await store().updateMeal(store().meals[0]!.id, { name: 'Oats', time: '08:00' });

  server.answer = (request) => (request.method === 'GET' ? handle(request) : noAnswer());
  await openDay();
  expect(names()).toEqual(['Oats']);
  // The answer has Porridge and the outbox has Oats, and both are the same meal. Counted as two,
  // they would give 600 calories.
  expect(store().summary).toMatchObject({ calories: 300, meal_count: 1 });

  server.answer = handle;
  await isSent();
  expect(await onServer()).toMatchObject([{ name: 'Oats', time: '08:00' }]);
  expect(store().meals).toMatchObject([{ id: (await onServer())[0]!.id, name: 'Oats' }]);
});

it('has it once, and not at all once it is deleted, also where the server calls nothing by the name that it got', async () => {
  // Returning undefined from the reviver removes the property, at any depth of the answer. The
  // meal then has to be recognised by something other than its clientId.
  const nameless = async (request: HttpRequest) => {
    const answer = await handle(request);
    const body = JSON.parse(answer.body, (name, value: unknown) =>
      name === 'clientId' ? undefined : value,
    ) as unknown;
    return { ...answer, body: JSON.stringify(body) };
  };
  server.answer = loseAnswer;
  await store().addMeal(porridge());
  while (waiting()[0]?.status !== 'failed') await settle();
  server.answer = (request) => (request.method === 'GET' ? nameless(request) : noAnswer());
  await openDay();
  expect([names(), store().summary?.calories]).toEqual([['Porridge'], 300]);
  // The delete gets no answer, and the next read still brings the meal from the server. It has to
  // stay hidden all the same, and its 300 calories have to be taken off.
  await store().deleteMeal(store().meals[0]!.id);
  await openDay();
  expect([names(), store().summary?.calories]).toEqual([[], 0]);

  server.answer = handle;
  await isSent();
  expect(await onServer()).toEqual([]);
});

it.each([
  ['is on its way', 'sending'],
  ['has arrived without an answer', 'failed'],
])('leaves nothing of a meal that is deleted while its create %s', async (_, status) => {
  // Holds back the answer after the service has handled the request, so the create stays in the
  // state of being sent until the test lets it go.
  let release = () => {};
  const mayAnswer = new Promise<void>((resolve) => (release = resolve));
  server.answer = async (request) => {
    const answer = await handle(request);
    if (status === 'sending') await mayAnswer;
    return status === 'sending' ? answer : noAnswer();
  };
  await store().addMeal(porridge());
  while (waiting()[0]?.status !== status) await settle();
  await settle();
  await store().deleteMeal(store().meals[0]!.id);
  expect([names(), store().summary?.meal_count]).toEqual([[], 0]);

  // In both cases the server has the meal already, so dropping the create would leave it there.
  // The service answers again before the held answer is let go, so that the delete that follows
  // can get through.
  server.answer = handle;
  release();
  await isSent();
  expect([await onServer(), names()]).toEqual([[], []]);
});

it('asks for nothing when a meal is deleted before it was sent', async () => {
  const methods: string[] = [];
  server.answer = ({ method }) => {
    methods.push(method);
    return noAnswer();
  };
  // Ends the automatic sending, so the create is still untried when the meal is deleted. Both can
  // then be forgotten on the device, without a request.
  stop.pop()!();
  await store().addMeal(porridge());
  await store().deleteMeal(store().meals[0]!.id);
  expect([waiting(), names(), methods]).toEqual([[], [], []]);
});

it('keeps a refused meal until it is saved after all', async () => {
  server.answer = () => json({ detail: 'The kitchen is closed.' }, 400);
  await store().addMeal(porridge());
  while (!store().meals[0]?.isRefused) await settle();

  server.answer = handle;
  // A refused meal stays in the outbox until somebody acts on it, so the test tries it again by
  // hand.
  await tryActionAgain(waiting()[0]!.id);
  await isSent();
  expect(store().meals).toMatchObject([{ name: 'Porridge' }]);
  expect(store().meals[0]).not.toHaveProperty('pending');
});

it('forgets a refused meal that is deleted, and one that the server has when a change of it was refused', async () => {
  server.answer = () => json({ detail: 'The kitchen is closed.' }, 400);
  await store().addMeal(porridge());
  while (!store().meals[0]?.isRefused) await settle();
  await store().deleteMeal(store().meals[0]!.id);
  // Leaves time for a delete that might have been queued by mistake to show itself. The server has
  // never taken this meal, so there is nothing to delete there.
  await settle(50);
  expect([names(), waiting()]).toEqual([[], []]);

  let release = () => {};
  const mayAnswer = new Promise<void>((resolve) => (release = resolve));
  // The create is saved but its answer is held, and the change made meanwhile is refused. The
  // entry then carries an error although the server has the meal, so deleting it must reach the
  // server and not just empty the outbox.
  server.answer = async (request) => {
    if (request.method === 'PATCH') return json({ detail: 'The kitchen is closed.' }, 400);
    const answer = await handle(request);
    await mayAnswer;
    return answer;
  };
  await store().addMeal(porridge());
  while (waiting()[0]?.status !== 'sending') await settle();
  await store().updateMeal(store().meals[0]!.id, { name: 'Oats' });
  release();
  while (!waiting()[0]?.lastError) await settle();
  await store().deleteMeal(store().meals[0]!.id);
  await isSent();
  expect([names(), await onServer()]).toEqual([[], []]);
});

// Both phones start from 2 glasses, and the columns are the number set here, the one set elsewhere
// and the result. A rise doesn't lower what the server has: 3 against 6 leaves 6, and 7 against 6
// gives 7. Going from 2 to 1 counts while the server still has 2, but not once it has 4.
it.each([
  ['fewer', 3, 6, 6],
  ['more', 7, 6, 7],
  ['one taken back', 1, 2, 1],
  ['one taken back, and others drunk elsewhere since', 1, 4, 4],
])('counts the water of two phones where the later one has %s', async (_, here, elsewhere, counted) => {
  await store().setWater(day, 2);
  await isSent();
  // The change has to wait here until the other phone has written its number, so that it reaches
  // the server as the later one.
  server.answer = noAnswer;
  await store().setWater(day, here);
  const ask = await askAs('ana');
  await ask('POST /api/nutrition/meals/water/', { date: day, glasses: elsewhere });
  server.answer = handle;
  await isSent();
  expect(store().summary?.water_glasses).toBe(counted);
  await openDay();
  expect(store().summary?.water_glasses).toBe(counted);
});

it('takes back several glasses one after another without reception', async () => {
  await store().setWater(day, 4);
  await isSent();
  server.answer = noAnswer;
  // The three changes have to count as one step from 4 to 1. If the last were taken as a step from
  // 2 to 1, the 4 on the server would look like glasses drunk elsewhere and would stay.
  for (const glasses of [3, 2, 1]) await store().setWater(day, glasses);
  expect(store().summary?.water_glasses).toBe(1);
  server.answer = handle;
  await isSent();
  expect(store().summary?.water_glasses).toBe(1);
});

it('still has without reception what was logged before the last start', async () => {
  await store().addMeal(porridge());
  await store().setWater(day, 4);
  await isSent();
  // The outbox can be empty before the days have been saved on the device, so there is a pause
  // before the memory is cleared. After that nothing but the saved days can bring the meal back,
  // as the server gives no answer.
  await settle();
  resetInMemoryAccountState();
  expect(names()).toEqual([]);

  server.answer = noAnswer;
  await openDay();
  expect([names(), store().summary]).toMatchObject([['Porridge'], { calories: 300, water_glasses: 4 }]);
});

it('has it also when it was sent after another start, before anybody opened that day', async () => {
  await store().addMeal(porridge({ name: 'Toast' }));
  await isSent();
  await settle();
  const { id } = store().meals[0]!;
  server.answer = noAnswer;
  await store().addMeal(porridge());
  await store().addMeal(porridge({ name: 'Apple', calories: 80 }));
  await store().updateMeal(id, { calories: 200 });
  await store().setWater(day, 2);
  // The actions are sent after this while no day is open, so their results have to reach the saved
  // day without a read of it. In the end it has Toast at 200, Porridge at 300 and Apple at 80,
  // which makes 580.
  resetInMemoryAccountState();
  server.answer = handle;
  await reloadOutboxForViewer();
  await isSent();
  await settle();

  server.answer = noAnswer;
  await openDay();
  expect(names().sort()).toEqual(['Apple', 'Porridge', 'Toast']);
  expect(store().summary).toMatchObject({ calories: 580, meal_count: 3, water_glasses: 2 });
});

it('has it also when an older answer came after it', async () => {
  const arrivals: (() => void)[] = [];
  server.answer = async (request) => {
    const answer = await handle(request);
    // The service makes its answer first and it is held afterwards, so it tells of the day before
    // the meal was added. It arrives once the meal has been sent, and must not wipe it from the
    // saved day.
    if (request.method === 'GET') await new Promise<void>((resolve) => arrivals.push(resolve));
    return answer;
  };
  const reading = store().fetchMeals(day);
  while (arrivals.length === 0) await settle();
  await store().addMeal(porridge());
  await isSent();
  arrivals.forEach((arrive) => arrive());
  await reading;
  await settle();
  resetInMemoryAccountState();

  server.answer = noAnswer;
  await openDay();
  expect(names()).toEqual(['Porridge']);
});

it('never shows a day the meals of another, and counts what is logged on one that it could not read', async () => {
  await store().addMeal(porridge());
  await isSent();
  server.answer = noAnswer;
  const unread = '2001-06-01';
  await openDay(unread).catch(() => {});
  // An empty list isn't enough to call a day empty: `areMealsKnown` stays false, and there is no
  // summary instead of one with zeros.
  expect(store()).toMatchObject({
    mealsDate: unread,
    meals: [],
    areMealsKnown: false,
    summary: null,
    isLoading: false,
  });
  // With no summary from the server, the waiting meal and the glass are counted from nothing.
  // After the sending, the server's own summary has to give the same numbers and not twice as
  // much.
  await store().addMeal(porridge({ date: unread }));
  await store().setWater(unread, 1);
  expect(store().summary).toMatchObject({ date: unread, calories: 300, meal_count: 1, water_glasses: 1 });

  server.answer = handle;
  await isSent();
  await store().fetchSummary(unread);
  expect(store().summary).toMatchObject({ calories: 300, meal_count: 1, water_glasses: 1 });
});

it('copies a meal to its own day at once, and one that waits through the queue', async () => {
  await store().addMeal(porridge());
  await isSent();
  // The first copy lands on the day that is shown and doubles it to 600. The second goes to the
  // next day and leaves it alone, so `copyDay` finds two meals here.
  await store().copyMeal(store().meals[0]!.id);
  await store().copyMeal(store().meals[0]!.id, { date: nextDay });
  expect([names(), store().summary?.calories]).toEqual([['Porridge', 'Porridge'], 600]);
  expect(await store().copyDay(day, '2001-07-01')).toBe(2);
});

it('has without reception what was copied to the next day', async () => {
  await openDay(nextDay);
  await openDay();
  await store().addMeal(porridge());
  await isSent();
  // A copy to a day that isn't shown starts a read of that day in the background. The pause lets
  // it finish and be saved before the memory is cleared.
  await store().copyMeal(store().meals[0]!.id, { date: nextDay });
  await settle();
  resetInMemoryAccountState();
  server.answer = noAnswer;
  await openDay(nextDay);
  expect(names()).toEqual(['Porridge']);
});

it('has the new targets of all days after a change of the goal, without another look at them', async () => {
  const today = localToday();
  const nextWeek = addDaysIso(today, 7);
  // Counts the days from Monday, whereas `getDay` starts with Sunday: Monday is (1 + 6) % 7 = 0
  // and Sunday (0 + 6) % 7 = 6. Seven days later it is the same weekday, so both days have the
  // target of the fast day.
  const weekday = String((new Date().getDay() + 6) % 7);
  await store().updateGoal({ calories: 2000, weekday_plan: { [weekday]: { mode: 'fast' } }, fast_day_calories: 550 });
  await openDay(nextWeek);
  await openDay(today);
  expect(store().summary?.day_target?.calories).toBe(550);
  await store().updateGoal({ fast_day_calories: 600 });
  await settle();
  expect(store().summary?.day_target?.calories).toBe(600);
  // `showDay` only shows what is held already and asks for nothing, so the 600 must have been
  // fetched for that day after the change of the goal.
  store().showDay(nextWeek);
  expect(store().summary?.day_target?.calories).toBe(600);
});

it('copies a meal as it is shown while a change of it still waits for the server', async () => {
  await store().addMeal(porridge());
  await isSent();
  const { id } = store().meals[0]!;
  server.answer = noAnswer;
  await store().updateMeal(id, { name: 'Oats', calories: 320 });
  // The server still has Porridge with 300 and would copy that. The copies are logged from what is
  // shown instead, which makes 2 × 320 = 640 on this day.
  await store().copyMeal(id, { date: nextDay });
  await store().copyMeal(id);
  expect([names(), store().summary?.calories]).toEqual([['Oats', 'Oats'], 640]);

  server.answer = handle;
  await isSent();
  expect(await onServer()).toMatchObject([{ name: 'Oats' }, { name: 'Oats', calories: 320 }]);
  expect((await onServer(nextDay)).at(-1)).toMatchObject({ name: 'Oats', calories: 320 });
});

it('copies a day with what still waits for the server, also without reception', async () => {
  await store().addMeal(porridge());
  await isSent();
  server.answer = noAnswer;
  await store().addMeal(porridge({ name: 'Apple', time: '10:00' }));
  const other = '2001-08-01';
  expect(await store().copyDay(day, other)).toBe(2);

  server.answer = handle;
  await isSent();
  expect(await onServer()).toHaveLength(2);
  const copies = (await onServer(other)).map(({ name, time }) => `${name} ${time}`);
  // A meal that waits for its next try lets the others pass.
  expect(copies.sort()).toEqual(['Apple 10:00', 'Porridge 07:30']);
});

it('takes no day for empty whose copied meals could not be read, also after a restart', async () => {
  await store().addMeal(porridge());
  await isSent();
  await openDay(nextDay);
  expect(store().areMealsKnown).toBe(true);
  // The copy succeeds and reading the result does not. The day was known to be empty before, and
  // would still look so if it weren't marked as unread.
  server.answer = (request) => (request.method === 'POST' ? handle(request) : noAnswer());
  expect(await store().copyDay(day, nextDay)).toBe(1);
  await openDay(nextDay);
  expect(store().areMealsKnown).toBe(false);
  resetInMemoryAccountState();
  await openDay(nextDay);
  expect(store().areMealsKnown).toBe(false);

  server.answer = handle;
  await openDay(nextDay);
  expect(names()).toEqual(['Porridge']);
});

it('copies nothing into the diary of whoever signs in while the day is read', async () => {
  await store().addMeal(porridge());
  await isSent();
  server.answer = noAnswer;
  // The waiting change keeps the server from copying, so `copyDay` has to read the day first. That
  // read is held while the account changes, and nothing may be queued for the new one afterwards.
  await store().updateMeal(store().meals[0]!.id, { calories: 320 });
  let arrive = () => {};
  server.answer = async (request) => {
    if (request.method === 'GET') await new Promise<void>((resolve) => (arrive = resolve));
    return noAnswer();
  };
  const copying = store().copyDay(day, nextDay);
  await settle();
  resetInMemoryAccountState();
  setActiveViewerScope(99);
  arrive();
  await expect(copying).rejects.toThrow('The signed-in account has changed.');
  expect(waiting()).toEqual([]);
});

it.each([
  ['change', () => store().updateMeal(store().meals[0]!.id, { calories: 1 })],
  ['delete', () => store().deleteMeal(store().meals[0]!.id)],
])('shows the meal as it was, and keeps the reason, when the server refuses to %s it', async (_, edit) => {
  await store().addMeal(porridge());
  await isSent();
  server.answer = () => json({ detail: 'The kitchen is closed.' }, 400);
  await edit();
  while (!waiting()[0]?.lastError) await settle();
  expect(store().meals).toMatchObject([{ name: 'Porridge', calories: 300 }]);
  // The entry carries the name of the meal besides its changes, so that the refusal can be told
  // together with what it was about.
  expect(waiting()).toMatchObject([{ lastError: 'The kitchen is closed.', payload: { name: 'Porridge' } }]);

  server.answer = handle;
  await discardFailedAction(waiting()[0]!.id);
  await openDay();
  expect(names()).toEqual(['Porridge']);
});

it('says no more of a refused change once somebody has corrected it', async () => {
  await store().addMeal(porridge());
  await isSent();
  const { id } = store().meals[0]!;
  server.answer = () => json({ detail: 'One decimal at most.' }, 400);
  await store().updateMeal(id, { time: '09:00' });
  await store().updateMeal(id, { calories: 300.25 });
  // Both changes have to be refused before the correction, so that it meets two entries with an
  // error.
  while (waiting().some(({ attempts }) => attempts === 0)) await settle();

  server.answer = handle;
  // The new calories take the place of the refused ones, whose entry goes away. The refused time
  // is another field that nobody has corrected, so its entry and reason remain.
  await store().updateMeal(id, { name: 'Oats', calories: 300.5 });
  while (waiting().length > 1) await settle();
  expect(waiting()).toMatchObject([{ payload: { changes: { time: '09:00' } } }]);
  expect(await onServer()).toMatchObject([{ name: 'Oats', calories: 300.5 }]);
});

it('has a new food of the vault at once, and saves it once, also when the answer is lost', async () => {
  server.answer = () => noAnswer();
  const label = { name: 'Skyr', icon: 'food', barcode: '', calories: 63, protein_g: 11, carbs_g: 4, fat_g: 0.2 };
  await store().createSavedMeal(label);
  expect(store().savedMeals).toMatchObject([{ name: 'Skyr', pending: true }]);

  let isLost = false;
  // Loses the answer to the first create that arrives and handles the rest, so the next attempt
  // meets a food that the server has already.
  server.answer = (request) => {
    const isCreate = request.method === 'POST' && request.url.endsWith('/saved-meals/');
    if (!isCreate || isLost) return handle(request);
    isLost = true;
    return loseAnswer(request);
  };
  for (const { id } of waiting()) await tryActionAgain(id);
  await isSent();
  await store().fetchSavedMeals();
  const skyrs = store().savedMeals.filter(({ name }) => name === 'Skyr');
  expect(skyrs).toMatchObject([{ calories: 63 }]);
  expect(skyrs[0]).not.toHaveProperty('pending');
});
