/** @jest-environment node */
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { json, noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { useNutritionStore } from '../store';

// The app counts as active throughout: no change is ever reported, and unsubscribing does nothing.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

/**
 * `handle` answers as the service does, so a test can put it behind a `server.answer` that delays
 * or loses answers.
 */
const { handle, askAs } = useService('ana');

afterEach(() => jest.useRealTimers());

/**
 * Asks for the state anew each time, as a state held from before a change would still show the old
 * values.
 */
const store = () => useNutritionStore.getState();
const names = () => store().slots.map(({ name }) => name);

it('shows the sections in their new order at once, and in the old one when that is refused', async () => {
  await store().fetchSlots();
  const before = names();
  const ids = store().slots.map(({ id }) => id);
  // Not awaited yet, so that the next line sees the order before there is an answer.
  const reordering = store().reorderSlots([...ids].reverse());
  expect(names()).toEqual([...before].reverse());
  await reordering;
  // Read again, to show that the server has the new order too.
  await store().fetchSlots();
  expect(names()).toEqual([...before].reverse());

  // From here every request is refused, and the order has to fall back to the last accepted one.
  server.answer = () => json({}, 400);
  await expect(store().reorderSlots(ids)).rejects.toBeDefined();
  expect(names()).toEqual([...before].reverse());
});

it('saves what was written of a recipe or a meal, and the order of sections, though another phone has deleted one', async () => {
  // These requests go past the store, which therefore still holds the recipe, meal and slot that
  // they delete.
  const ask = await askAs('ana');
  await Promise.all([store().fetchRecipes(), store().fetchSavedMeals(), store().fetchSlots()]);
  const [recipe, meal, slot] = [store().recipes[0]!, store().savedMeals[0]!, store().slots[0]!];
  await ask(`DELETE /api/nutrition/recipes/${recipe.id}/`);
  await ask(`DELETE /api/nutrition/saved-meals/${meal.id}/`);
  await ask(`DELETE /api/nutrition/slots/${slot.id}/`);

  await store().saveRecipe({ ...recipe, name: 'With more salt' });
  await store().updateSavedMeal(meal.id, { ...meal, name: 'With less salt' });
  // The first section is the deleted one. Of A, B, C this leaves B, C; the store sends C, B, A and
  // has to end up with C, B.
  const left = names().slice(1);
  await store().reorderSlots(
    store()
      .slots.map(({ id }) => id)
      .reverse(),
  );
  expect(names()).toEqual(left.reverse());
  await Promise.all([store().fetchRecipes(), store().fetchSavedMeals()]);
  // Each list must hold exactly one match, so a save that made a second copy would fail as well.
  const kept = ({ name }: { name: string }) => /With (more|less) salt/.test(name);
  expect([store().recipes.filter(kept), store().savedMeals.filter(kept)]).toMatchObject([
    [{ ingredients: recipe.ingredients }],
    [{ calories: meal.calories }],
  ]);
});

it('still has new targets after a start without reception, whoever told the old ones', async () => {
  await Promise.all([store().fetchGoal(), store().fetchCoaching()]);
  await settle();
  await store().updateGoal({ calories: 2345 });
  await settle();
  // Empties the memory, so that the targets below can come only from what the device has kept.
  resetInMemoryAccountState();
  expect(store().known).toEqual({});

  server.answer = noAnswer;
  // The goal and the coaching are kept as separate answers, and either one alone must tell the new
  // calories.
  for (const load of [store().fetchGoal, store().fetchCoaching]) {
    await load();
    expect(store().goal?.calories).toBe(2345);
  }
});

it('keeps nothing for the next account of an answer that comes after a sign-out', async () => {
  await store().fetchGoal();
  // Replaced once the request reaches the server; calling it then lets the answer through.
  let arrive = () => {};
  server.answer = async (request) => {
    await new Promise<void>((resolve) => (arrive = resolve));
    return handle(request);
  };
  const saving = store().updateGoal({ calories: 1234 });
  // The request has to be under way before the sign-out, or `arrive` would still do nothing.
  await settle();
  resetInMemoryAccountState();
  setActiveViewerScope(99);
  arrive();
  // Whether the overtaken save resolves or rejects doesn't matter here, just what it leaves
  // behind.
  await saving.catch(() => {});
  await settle();

  // Without reception a kept goal would be shown, so the rejection proves that there is none.
  server.answer = noAnswer;
  await expect(store().fetchGoal()).rejects.toBeDefined();
  expect(store().goal).toBeNull();
});

it('makes one section of two tries, the first of which lost its answer', async () => {
  await store().fetchSlots();
  const count = store().slots.length;
  const fields = { name: 'Pre-workout', icon: 'run' };
  // The server does the work first and the answer is lost afterwards, so the second try meets a
  // section that already exists.
  server.answer = async (request) => {
    await handle(request);
    return noAnswer();
  };
  await expect(store().createSlot(fields)).rejects.toBeDefined();
  server.answer = handle;
  await store().createSlot(fields);
  await store().fetchSlots();
  expect(names()).toHaveLength(count + 1);
});

it('saves a second template of a section though its first try was lost', async () => {
  await store().fetchTemplates();
  const count = store().templates.length;
  const template = (name: string) => ({
    name: 'Breakfast template',
    icon: 'coffee',
    items: [{ name, calories: 100, protein_g: 1, carbs_g: 1, fat_g: 1 }],
  });
  await store().createTemplate(template('Oats'));
  // Only the first POST is lost, before the service sees it; other methods don't use up the count.
  // The total of two more templates therefore needs a repeated request.
  let losses = 1;
  server.answer = (request) => (request.method === 'POST' && losses-- > 0 ? noAnswer() : handle(request));
  await store().createTemplate(template('Eggs'));
  await store().fetchTemplates();
  expect(store().templates).toHaveLength(count + 2);
});

// The date is the last check-in that the server reports when it is looked up after the lost
// answer.
it.each([
  ['has checked in when only the answer got lost', '2027-01-04', true],
  ['has not checked in when the server never heard of it', '2026-12-28', false],
])('%s', async (_, lastCheckIn, hasCheckedIn) => {
  // Fixes today as 4 January 2027, months counting from 0. The named timers stay real, so that
  // promises and waiting still go on.
  jest.useFakeTimers({
    now: new Date(2027, 0, 4, 8),
    doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate', 'setTimeout'],
  });
  const goal = { coachingEnabled: true, lastCheckIn };
  server.answer = ({ method }) => (method === 'POST' ? noAnswer() : json({ goal }));
  const outcome = store()
    .checkIn()
    .then(
      () => true,
      () => false,
    );
  expect(await outcome).toBe(hasCheckedIn);
  expect(store().coaching?.last_check_in).toBe(hasCheckedIn ? lastCheckIn : undefined);
  // One POST in both cases: a lost check-in is looked up and not repeated.
  expect(sentRequests.filter(({ method }) => method === 'POST')).toHaveLength(1);
});
