/** @jest-environment node */
import { startConnectivityTracking } from '@/core/connectivity';
import { addDaysIso } from '@/core/localDate';
import { reloadOutboxForViewer, startOutboxAutoFlush, tryActionAgain, useSocialOutbox } from '@/core/queue/store';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import { json, noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { randomFrom } from '../../../service/random';
import type { Meal } from '../records';
import { useNutritionStore } from '../store';

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

// The same stories each time, so that only a change of the code can fail.
// SEED=… tells another one. STORIES=… tells more of them than usual.
const SEED = process.env.SEED;
const STORIES = process.env.STORIES ?? (SEED ? 1 : 20);
const STEPS = 14;
/** Of the requests that get no answer: half of them have arrived. */
const LOST = 0.3;

type Eaten = Pick<Meal, 'date' | 'name' | 'calories' | 'time'>;

const { handle, askAs } = useService('ana');
const store = () => useNutritionStore.getState();
const waiting = () => useSocialOutbox.getState().entries;
/**
 * Sorted, so that only the set of meals counts and not the order in which they come. The time is
 * cut to hours and minutes, which makes "10:00:00" and "10:00" the same, and a meal that is there
 * twice gives two lines.
 */
const linesOf = (meals: readonly Eaten[]) =>
  meals.map(({ date, name, calories, time }) => `${date} ${time?.slice(0, 5)} ${name}, ${calories} kcal`).sort();

/** Somebody keeps a diary of two days on a poor line, and sees at every moment what they have done. */
async function tell(seed: number, first: string): Promise<void> {
  const random = randomFrom(seed);
  const oneOf = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!;
  const days = [first, addDaysIso(first, 1)];
  const story: string[] = [];
  let eaten: Eaten[] = [];
  const compare = (found: readonly Eaten[], expected: readonly Eaten[]) => {
    const [are, should] = [found, expected].map((meals) => linesOf(meals).join('\n'));
    if (are !== should)
      throw new Error(`SEED=${seed}\n${story.join('\n')}\nThere are:\n${are}\nThere should be:\n${should}`);
  };

  let isPoor = true;
  // One draw decides how a request ends. Below 0.15 it doesn't arrive, from 0.15 to 0.3 the
  // service handles it and the answer is lost, and from 0.3 to 0.35 it is handled too but answered
  // with 503. The delay depends on the same number, so answers can overtake one another. Once the
  // line is good, luck is 1 and the real answer comes back.
  server.answer = async (request) => {
    const luck = isPoor ? random() : 1;
    await settle(luck * 5);
    if (luck < LOST / 2) return noAnswer();
    const answer = await handle(request);
    if (luck < LOST) return noAnswer();
    return luck < LOST + 0.05 ? json({}, 503) : answer;
  };

  const steps: Record<string, (day: string) => Promise<unknown>> = {
    async add(date) {
      // The story grows by one line after each step, so its length makes a name that no other meal
      // of this story has. The other steps rely on that when they look for a meal in `eaten` by
      // its name.
      const meal = { date, name: `Meal ${story.length}`, calories: Math.floor(random() * 900), time: '10:00' };
      eaten.push(meal);
      await store().addMeal({ ...meal, meal_type: 'lunch', protein_g: 0, carbs_g: 0, fat_g: 0 });
    },
    async change() {
      const { id, name } = oneOf(store().meals);
      // The list is built before one of it is picked, so a day is drawn from the random source
      // even when the calories or the time are changed. Another order of draws would tell another
      // story for the same seed.
      const changes = oneOf([{ calories: story.length }, { time: '12:30' }, { date: oneOf(days) }]);
      eaten = eaten.map((meal) =>
        meal.name === name && meal.date === store().mealsDate ? { ...meal, ...changes } : meal,
      );
      await store().updateMeal(id, changes);
    },
    async remove(date) {
      const { id, name } = oneOf(store().meals);
      eaten = eaten.filter((meal) => meal.name !== name || meal.date !== date);
      await store().deleteMeal(id);
    },
    // `fetchMeals` shows its day before it first waits, so `mealsDate` is already the new day when
    // the summary is asked for. Either read may fail on the poor line, and the story goes on.
    look: () => Promise.allSettled([store().fetchMeals(oneOf(days)), store().fetchSummary(store().mealsDate!)]),
    async restart(date) {
      resetInMemoryAccountState();
      await reloadOutboxForViewer();
      await store().fetchMeals(date);
    },
    wait: () => settle(30),
  };

  await store().fetchMeals(first);
  while (story.length < STEPS) {
    const date = store().mealsDate!;
    // An empty day leaves nothing to change or remove, since `oneOf` would give undefined there.
    const step =
      store().meals.length === 0 ? 'add' : oneOf(['add', 'add', 'change', 'remove', 'look', 'restart', 'wait']);
    await steps[step]!(date);
    story.push(`${step} ${date}: ${store().mealsDate}, ${waiting().length} wait`);
    const { areMealsKnown, meals, mealsDate } = store();
    // A day that could not be read may lack meals that the server has, so it is compared only when
    // its meals are known.
    if (areMealsKnown)
      compare(
        meals,
        eaten.filter((meal) => meal.date === mealsDate),
      );
  }

  isPoor = false;
  // Failed actions are tried again at once instead of being waited for, and the pause lets those
  // under way finish. The loop ends when the outbox is empty.
  while (waiting().length > 0) {
    await Promise.all(waiting().map(({ id, status }) => status === 'failed' && tryActionAgain(id)));
    await settle();
  }
  const ask = await askAs('ana');
  const answers = await Promise.all(days.map((date) => ask(`GET /api/nutrition/meals/?date=${date}`)));
  compare(
    answers.flatMap(({ body }) => body as Meal[]),
    eaten,
  );
}

it('shows what was done at every moment, and brings it to the server once', async () => {
  for (const method of ['warn', 'error'] as const) jest.spyOn(console, method).mockImplementation(() => {});
  const stops = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  const seed = Number(SEED ?? 1);
  // Two days belong to a story, so the next one starts two days later: the first has 1 and 2
  // January, the second 3 and 4 January. They share one account and would otherwise find each
  // other's meals.
  for (let told = 0; told < Number(STORIES); told++) await tell(seed + told, addDaysIso('1960-01-01', 2 * told));
  stops.forEach((stop) => stop());
}, 600_000);
