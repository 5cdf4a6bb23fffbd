import { newestFirst } from '../../clock';
import type { Data } from '../../data';
import { exerciseUses } from '../exercises/records';
import { canSeeContent, people, type Person } from '../people/records';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';

export interface Workout {
  id: string;
  ownerId: number;
  title: string;
  createdAt: string;
  /** When its owner last trained it or changed its exercises; a new title doesn't count. */
  updatedAt: string;
  mentionedIds: number[];
}

/** One of the planned sets of an exercise, numbered from 1. */
export interface PlannedSet {
  setNumber: number;
  reps: number;
  weightKg: number;
}

/** An exercise in a workout, which can hold the same one twice. Numbers are 0 until somebody sets them. */
export interface WorkoutItem {
  id: string;
  workoutId: string;
  exerciseId: string;
  order: number;
  sets: number;
  reps: number;
  weightKg: number;
  restSec: number;
  notes: string;
  /** The sets one by one; empty until somebody changes one of them or their number. */
  templateSets: PlannedSet[];
}

export const workouts = defineTable<Workout>('workouts', String);
export const workoutItems = defineTable<WorkoutItem>('workoutItems', String);

exerciseUses.push((data, exerciseId) => {
  const items = data.table(workoutItems).filter((item) => item.exerciseId === exerciseId);
  const ids = new Set(items.map((item) => item.workoutId));
  return [...ids].flatMap((id) => data.table(workouts).get(id)?.ownerId ?? []);
});

export const itemsOf = (data: Data, workoutId: string): WorkoutItem[] =>
  data
    .table(workoutItems)
    .filter((item) => item.workoutId === workoutId)
    .sort((a, b) => a.order - b.order);

/** An exercise as somebody wants it in a workout: with the id of an item that is there, or as a new one. */
export type WantedItem = Pick<WorkoutItem, 'exerciseId'> & Partial<WorkoutItem>;

/** Replaces the whole list. An item that stays keeps its id and whatever the new list doesn't say. */
export function setItems(data: Data, workoutId: string, wanted: WantedItem[]): void {
  const table = data.table(workoutItems);
  const known = itemsOf(data, workoutId);
  const matched = matchItems(known, wanted);
  for (const item of known) if (!matched.includes(item)) table.remove(item.id);

  const empty = { sets: 0, reps: 0, weightKg: 0, restSec: 0, notes: '', templateSets: [] };
  for (const [order, { id, ...values }] of wanted.entries()) {
    const item = matched[order];
    if (item) table.update(item.id, { ...values, order });
    else table.insert({ ...empty, ...values, workoutId, order });
  }
}

/**
 * The item that each wanted one stands for. Without a known id it is one of the same exercise that the list doesn't
 * name: a phone repeats what it added until it has heard of the new ids.
 */
function matchItems(known: WorkoutItem[], wanted: WantedItem[]): (WorkoutItem | undefined)[] {
  const left = new Set(known);
  const take = (matches: (item: WorkoutItem) => boolean) => {
    const item = [...left].find(matches);
    if (item) left.delete(item);
    return item;
  };
  const named = wanted.map(({ id }) => take((item) => item.id === id));
  return wanted.map(({ exerciseId }, index) => named[index] ?? take((item) => item.exerciseId === exerciseId));
}

export const MAX_SETS = 100;

/** Sets 1 to `count`: known ones stay, a missing one repeats the one before it, or else `first`. */
export function resizeSets<Known extends PlannedSet>(
  known: Known[],
  count: number,
  first: Pick<PlannedSet, 'reps' | 'weightKg'>,
): (Known | PlannedSet)[] {
  let { reps, weightKg } = first;
  return Array.from({ length: Math.min(count, MAX_SETS) }, (_, index) => {
    const setNumber = index + 1;
    const set = known.find((one) => one.setNumber === setNumber) ?? { setNumber, reps, weightKg };
    ({ reps, weightKg } = set);
    return set;
  });
}

/** A set with values of its own counts, even where the exercise says that it has fewer. */
export const setCountOf = ({ sets, templateSets }: WorkoutItem): number => Math.max(sets, templateSets.length);

/** The sets of an item one by one, whether or not they have values of their own. */
export const plannedSets = (item: WorkoutItem): PlannedSet[] => resizeSets(item.templateSets, setCountOf(item), item);

const takesPart = (workout: Workout, person: Person) =>
  workout.ownerId === person.id || workout.mentionedIds.includes(person.id);

/** What a person made and what others mention them in. */
export const workoutsOf = (data: Data, person: Person): Workout[] =>
  newestFirst(data.table(workouts).filter((workout) => takesPart(workout, person)));

export function canSeeWorkout(data: Data, visitor: Person | null, workout: Workout): boolean {
  const owner = data.table(people).get(workout.ownerId);
  const isPublic = owner !== undefined && canSeeContent(data, visitor, owner);
  return isPublic || (visitor !== null && takesPart(workout, visitor));
}

/** A workout from the viewer's own list. */
export function workoutFor(data: Data, viewer: Person, id: string): Workout {
  const workout = data.table(workouts).get(id);
  if (!workout || !takesPart(workout, viewer)) throw new Refusal(404, 'This workout does not exist.');
  return workout;
}

export function ownWorkout(data: Data, viewer: Person, id: string): Workout {
  const workout = workoutFor(data, viewer, id);
  if (workout.ownerId !== viewer.id) throw new Refusal(403, 'Only its owner can change this workout.');
  return workout;
}

export function itemFor(data: Data, workout: Workout, id: string): WorkoutItem {
  const item = data.table(workoutItems).get(id);
  if (item?.workoutId !== workout.id) throw new Refusal(404, 'This exercise is no longer in the workout.');
  return item;
}

export type NewWorkout = Pick<Workout, 'ownerId' | 'title' | 'createdAt'> & Partial<Workout>;

export function addWorkout(data: Data, workout: NewWorkout, items: WantedItem[] = []): Workout {
  const added = data.table(workouts).insert({ mentionedIds: [], updatedAt: workout.createdAt, ...workout });
  setItems(data, added.id, items);
  return added;
}

/**
 * A workout as lists show it. They leave its exercises out: the app keeps each workout's own answer, and a list that
 * is older than that would put former weights back.
 */
export function workoutRow(data: Data, visitor: Person | null, workout: Workout) {
  const { id, ownerId, title, createdAt, mentionedIds } = workout;
  const nameOf = (personId: number) => data.table(people).get(personId)?.username;
  return {
    id,
    title,
    createdAt,
    exerciseCount: itemsOf(data, id).length,
    mentionedUsernames: mentionedIds.flatMap((personId) => nameOf(personId) ?? []),
    ownerUsername: nameOf(ownerId) ?? null,
    isOwner: ownerId === visitor?.id,
  };
}
