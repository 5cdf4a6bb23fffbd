import type { AccountStoreAccess } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { findMade, saysAll } from '@/core/api/findMade';
import { deleteAt, isGone } from '@/core/api/deleteAt';
import type { PagedResponse } from '@/core/api/paging';
import { eachOf } from '@/core/api/paging';
import { persist } from '@/core/api/persist';

import type { MealTemplate, Recipe, SavedMeal } from '../foodRecords';
import type { MealSlot } from '../records';
import { keepAnswer, type AnswersSync } from './answers';
import type { NutritionStore } from './types';

interface Lists {
  slots: MealSlot;
  savedMeals: SavedMeal;
  templates: MealTemplate;
  recipes: Recipe;
}

interface ListOptions<Item> {
  path: string;
  toItem(answer: unknown): Item;
  ttlMs?: number;
  /** New ones take their place in the alphabet, not at the end. */
  isByName?: boolean;
}

/** Reads and changes one list of things that somebody keeps. */
export function createList<Name extends keyof Lists>(
  { get }: AccountStoreAccess<NutritionStore>,
  answers: AnswersSync,
  name: Name,
  { path, toItem, isByName, ttlMs = CACHE_TTL.medium }: ListOptions<Lists[Name]>,
) {
  type Item = Lists[Name];
  type Items = readonly Item[];
  const once = createOnce(path);
  const pathOf = (id: string) => `${path}${encodeURIComponent(id)}/`;

  const write = async <Answer>(send: () => Promise<Answer>, change: (items: Items, answer: Answer) => Items) => {
    const answer = await answers.write(name, send, (saved, given: Answer) => ({
      [name]: change(saved[name] as Items, given),
    }));
    // What still waits in the queue comes from there.
    const kept = (get()[name] as readonly { pending?: true }[]).filter(({ pending }) => !pending);
    if (get().known[name]) keepAnswer(path, kept);
    return answer;
  };

  const list = {
    fetch: () =>
      answers.load<PagedResponse>({ path, subject: name, ttlMs }, (answer) => ({ [name]: eachOf(answer, toItem) })),

    create: (fields: object): Promise<Item> =>
      write<Item>(
        async () => {
          const send = (options: object) => client.post(path, fields, options);
          // They don't say when they were made, and every template of a section is called the same.
          const find = (since: number, before: readonly string[]) =>
            findMade(since, { path, before, isIt: saysAll(fields) });
          const idsNow = () => get()[name].map(({ id }) => id);
          return toItem((await once(fields, send, find, idsNow)).data);
        },
        (items, item) => {
          const all = [...items.filter(({ id }) => id !== item.id), item];
          return isByName ? all.sort((a, b) => a.name.localeCompare(b.name)) : all;
        },
      ),

    update: (id: string, changes: object): Promise<Item> =>
      write<Item>(
        async () => toItem((await persist(() => client.patch(pathOf(id), changes))).data),
        (items, item) => items.map((other) => (other.id === item.id ? item : other)),
      ),

    remove: (id: string): Promise<void> =>
      write(
        () => deleteAt(pathOf(id)),
        (items) => items.filter((item) => item.id !== id),
      ),

    /** For all fields at once: what another device has deleted meanwhile is made anew, since somebody has just written it. */
    async replace(id: string, fields: object): Promise<void> {
      try {
        await list.update(id, fields);
      } catch (error) {
        if (!isGone(error)) throw error;
        await list.remove(id);
        await list.create(fields);
      }
    },
  };
  return list;
}
