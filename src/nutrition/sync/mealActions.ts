import { isRefusedWith } from '@/core/api/apiRequest';
import { client, stopOthers } from '@/core/api/client';
import { deleteAt, isGone } from '@/core/api/deleteAt';
import { read } from '@/core/api/fields';
import { findMade, type Recognise } from '@/core/api/findMade';
import { byPhoneClock } from '@/core/api/serverClock';
import type { LocalDate } from '@/core/localDate';
import { type ActionLayer, defineAction } from '@/core/queue/defineAction';
import { isMadeHere, madeId } from '@/core/queue/madeIds';
import type { OutboxEntry } from '@/core/queue/records';
import { isGivenUp } from '@/core/queue/rules';
import { waitingActions } from '@/core/queue/state';
import { discardFailedAction } from '@/core/queue/store';

import { normalizeSummary } from '../goalRecords';
import { normalizeMeal, type Meal, type MealChanges, type MealDraft } from '../records';
import { changeMeal, findMeal, withMeal, withoutMeal, withWater, type Days } from './days';
import { MEALS_PATH, SUMMARY_PATH } from './paths';

export interface NewMeal {
  /** The device's own name for it, by which the server knows a repeated create. */
  clientId: string;
  meal: MealDraft;
  /** What it was before it was edited on its way. One of them may have arrived. */
  earlier?: readonly MealDraft[];
}

/** `name` is the meal's, for a message when the server refuses the edit, and `date` the day on which it was. */
export interface MealEdit {
  id: string;
  name?: string;
  date?: LocalDate;
}

export interface MealUpdate extends MealEdit {
  changes: MealChanges;
  /** The meal as it was, when it goes to another day: after the next start its former one may be unread. */
  moved?: Meal;
}

interface MealDelete extends MealEdit {
  /** For a meal whose create may have arrived without an answer, and when it was logged. */
  unsent?: NewMeal;
  since?: number;
}

const pathOf = (id: string) => `${MEALS_PATH}${encodeURIComponent(id)}/`;

// All that is done to a meal reaches the server in order: it shares a key.
const keyOfNew = (clientId: string) => `meal.add:${clientId}`;
const keyOfKnown = (id: string) => `meal.update:${id}`;

/** More than one when it was edited on its way. */
export const waitingCreates = (clientId: string): readonly OutboxEntry<NewMeal>[] =>
  waitingActions().filter(
    (entry): entry is OutboxEntry<NewMeal> =>
      entry.kind === 'meal.add' && (entry.payload as NewMeal).clientId === clientId,
  );

/** Some meal isn't on the server as it is shown. */
export const areEditsWaiting = (): boolean =>
  waitingActions().some((entry) => entry.kind.startsWith('meal.') && !isGivenUp(entry));

const isDeleted = (clientId: string): boolean =>
  queueMealDelete.waiting().some(({ payload }) => payload.unsent?.clientId === clientId);

const change = async (id: string, changes: MealChanges): Promise<Meal> =>
  normalizeMeal((await client.patch(pathOf(id), changes)).data);

/** Null when the meal is gone on the server: it was deleted on another device. */
async function unlessGone(send: () => Promise<Meal>, isNoMore = isGone): Promise<Meal | null> {
  try {
    return await send();
  } catch (error) {
    if (isNoMore(error)) return null;
    throw error;
  }
}

/** Of what was never there, a server may say 404 for other reasons. */
const wasDeleted = (error: unknown) => isRefusedWith(error, 410);

async function create({ clientId, meal }: NewMeal): Promise<Meal | null> {
  const known = madeId(clientId);
  // It has arrived, and was edited on its way.
  if (known) return unlessGone(() => change(known, meal));
  return unlessGone(async () => normalizeMeal((await client.post(MEALS_PATH, { ...meal, clientId })).data), wasDeleted);
}

/** For `findMade`: a record says what was eaten. Its figures may be rounded. */
export const isOfFood =
  ({ name, meal_type, calories }: MealDraft): Recognise =>
  ({ number, text }) =>
    text('name') === name && text('mealType') === meal_type && Math.abs(number('calories') - calories) < 1;

/** People eat the same twice, so what the server calls by a name that this device has heard is another one. */
const isMadeOf =
  ({ clientId, meal, earlier = [] }: NewMeal): Recognise =>
  (record) => {
    const { text } = record;
    if (text('clientId')) return text('clientId') === clientId;
    return !isMadeHere(text('id')) && [meal, ...earlier].some((eaten) => isOfFood(eaten)(record));
  };

async function findEaten(added: NewMeal, since: number): Promise<Meal | undefined> {
  if (madeId(added.clientId)) return undefined;
  const place = { path: MEALS_PATH, params: { date: added.meal.date }, isIt: isMadeOf(added) };
  const found = await findMade(since, place);
  return found && normalizeMeal(found.data);
}

const JUST_NOW_MS = 60_000;

/** A day that was read while the answer to a create is on its way, or lost, may have the meal already. */
function withoutArrived(days: Days, added: NewMeal, since: number): Days {
  const isIt = isMadeOf(added);
  const arrived = days.meals.find(
    (meal) =>
      meal.date === added.meal.date &&
      !meal.pending &&
      byPhoneClock(Date.parse(meal.created_at)) > since - JUST_NOW_MS &&
      isIt(read(meal)),
  );
  return arrived ? withoutMeal(days, arrived.id) : days;
}

const withAnswer = (days: Days, meal: Meal | null, id: string): Days =>
  meal ? withMeal(days, meal) : withoutMeal(days, id);

function pendingMeal({ clientId, meal }: NewMeal, entry: OutboxEntry): Meal {
  return {
    ...normalizeMeal(meal),
    id: clientId,
    clientId,
    created_at: new Date(entry.createdAt).toISOString(),
    pending: true,
  };
}

/** The server isn't known to have it. */
function isPending(days: Days, clientId: string): boolean {
  const known = findMeal(days, clientId);
  return !known || Boolean(known.pending);
}

export const queueMeal = defineAction<NewMeal, Days, Meal | null>('meal.add', {
  strategy: 'replace',
  dedupeKey: ({ clientId }) => keyOfNew(clientId),
  keepsRefused: true,
  change(days, added, entry) {
    const { clientId, meal } = added;
    if (isPending(days, clientId)) {
      const others = entry.untried ? days : withoutArrived(days, added, entry.createdAt);
      return withMeal(others, pendingMeal(added, entry));
    }
    // It has arrived, and was edited on its way.
    return changeMeal(days, clientId, (shown) => ({ ...shown, ...meal, time: meal.time ?? null }));
  },
  // Once it has arrived, an older try says nothing any more.
  refused: (days, added, entry) =>
    isPending(days, added.clientId) ? withMeal(days, { ...pendingMeal(added, entry), isRefused: true }) : days,
  reconcile: (days, meal, { clientId }) => withAnswer(days, meal && { ...meal, clientId }, clientId),
  async find(added, since) {
    if (isDeleted(added.clientId)) return undefined;
    const found = await findEaten(added, since);
    if (!found || !added.earlier) return found;
    return unlessGone(() => change(found.id, added.meal));
  },
  async send(added) {
    const { clientId } = added;
    if (isDeleted(clientId)) return null;
    const meal = await create(added);
    for (const { id, payload } of queueMeal.refused()) if (payload.clientId === clientId) void discardFailedAction(id);
    return meal;
  },
});

export const queueMealUpdate = defineAction<MealUpdate, Days, Meal | null>('meal.update', {
  // Each carries only what one edit has changed, so all of them are sent.
  strategy: 'append',
  dedupeKey: ({ id }) => keyOfKnown(id),
  keepsRefused: true,
  change(days, { id, changes, moved }) {
    const known = moved && !findMeal(days, id) ? withMeal(days, moved) : days;
    return changeMeal(known, id, (meal) => ({ ...meal, ...changes }));
  },
  reconcile: (days, meal, { id }) => withAnswer(days, meal, id),
  async send({ id, changes }) {
    const meal = await unlessGone(() => change(id, changes));
    // Tried again, a change that was refused before would undo this one.
    for (const { id: entryId, payload } of queueMealUpdate.refused()) {
      const isOverwritten = payload.id === id && Object.keys(payload.changes).every((field) => field in changes);
      if (isOverwritten) void discardFailedAction(entryId);
    }
    return meal;
  },
});

export const queueMealDelete = defineAction<MealDelete, Days>('meal.delete', {
  strategy: 'replace',
  dedupeKey: ({ id, unsent }) => (unsent ? keyOfNew(unsent.clientId) : keyOfKnown(id)),
  keepsRefused: true,
  change(days, { id, unsent, since }, entry) {
    return withoutMeal(
      unsent ? withoutMeal(withoutArrived(days, unsent, since ?? entry.createdAt), unsent.clientId) : days,
      id,
    );
  },
  async send({ id, unsent, since }) {
    const known = unsent ? (madeId(unsent.clientId) ?? (since && (await findEaten(unsent, since))?.id)) : id;
    // The same create once more tells the id of what may have arrived.
    const meal = unsent && !known ? await create(unsent) : undefined;
    if (meal !== null) await deleteAt(pathOf(known || (meal?.id ?? id)));
  },
});

interface Water {
  date: LocalDate;
  glasses: number;
  /** What showed before the first of those taps that are sent together. Earlier versions have queued them without. */
  before?: number;
}

/** What another phone has counted beyond that stays: this one may have waited for a connection since the morning. */
const glassesAfter = (counted: number, { glasses, before = Infinity }: Water): number =>
  counted > Math.max(before, glasses) ? counted : glasses;

export const queueWater = defineAction<Water, Days, number>('water.set', {
  strategy: 'replace',
  dedupeKey: ({ date }) => `water.set:${date}`,
  change: (days, water) =>
    withWater(days, water.date, glassesAfter(days.summaries.get(water.date)?.water_glasses ?? 0, water)),
  reconcile: (days, glasses, { date }) => withWater(days, date, glasses),
  async send(water, isCurrent) {
    const { date } = water;
    const { data } = await client.get(SUMMARY_PATH, { params: { date } });
    stopOthers(isCurrent);
    const glasses = glassesAfter(normalizeSummary(data).water_glasses, water);
    await client.post(`${MEALS_PATH}water/`, { date, glasses });
    return glasses;
  },
});

/** What the next count of that day takes the place of. */
export const waitingWater = (date: LocalDate): Water | undefined =>
  queueWater.waiting().find(({ payload, status }) => status !== 'sending' && payload.date === date)?.payload;

export const diaryActions: readonly ActionLayer<Days>[] = [queueMeal, queueMealUpdate, queueMealDelete, queueWater];
