import type { AccountStoreAccess } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';

import { normalizeSlot } from '../records';
import type { AnswersSync } from './answers';
import { createList } from './lists';
import type { NutritionStore, SectionActions } from './types';

export function createSections(access: AccountStoreAccess<NutritionStore>, answers: AnswersSync): SectionActions {
  const slots = createList(access, answers, 'slots', {
    path: '/api/nutrition/slots/',
    toItem: normalizeSlot,
    ttlMs: CACHE_TTL.long,
  });
  return {
    fetchSlots: slots.fetch,
    createSlot: async (fields) => void (await slots.create(fields)),
    updateSlot: async (id, changes) => void (await slots.update(id, changes)),
    deleteSlot: slots.remove,
  };
}
