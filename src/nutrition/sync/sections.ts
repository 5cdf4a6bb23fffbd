import type { AccountStoreAccess } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { client } from '@/core/api/client';
import { isGone } from '@/core/api/deleteAt';
import type { PagedResponse } from '@/core/api/paging';
import { eachOf } from '@/core/api/paging';
import { persist } from '@/core/api/persist';

import { normalizeSlot, type MealSlot } from '../records';
import { keepAnswer, type AnswersSync } from './answers';
import { createList } from './lists';
import type { NutritionStore, SectionActions } from './types';

const PATH = '/api/nutrition/slots/';

function inOrder(slots: readonly MealSlot[], ids: readonly string[]): MealSlot[] {
  const places = new Map(ids.map((id, place) => [id, place]));
  const placeOf = ({ id }: MealSlot) => places.get(id) ?? ids.length;
  return [...slots].sort((a, b) => placeOf(a) - placeOf(b));
}

export function createSections(access: AccountStoreAccess<NutritionStore>, answers: AnswersSync): SectionActions {
  const slots = createList(access, answers, 'slots', { path: PATH, toItem: normalizeSlot, ttlMs: CACHE_TTL.long });

  return {
    fetchSlots: slots.fetch,
    createSlot: async (fields) => void (await slots.create(fields)),
    updateSlot: async (id, changes) => void (await slots.update(id, changes)),
    deleteSlot: slots.remove,

    async reorderSlots(ids) {
      const moved = inOrder(access.get().slots, ids).flatMap(({ id, sort_order }, place) =>
        sort_order === place ? [] : { id, place },
      );
      const answer = await answers.write(
        'slots',
        async () => {
          const put = async ({ id, place }: (typeof moved)[number]) => {
            try {
              await persist(() => client.patch(`${PATH}${encodeURIComponent(id)}/`, { sort_order: place }));
            } catch (error) {
              // Another device has deleted it: the others have their order all the same.
              if (!isGone(error)) throw error;
            }
          };
          await Promise.all(moved.map(put));
          return (await client.get<PagedResponse>(PATH)).data;
        },
        (_, answered) => ({ slots: eachOf(answered, normalizeSlot) }),
        (shown) => ({ slots: inOrder(shown.slots, ids) }),
      );
      keepAnswer(PATH, answer);
    },
  };
}
