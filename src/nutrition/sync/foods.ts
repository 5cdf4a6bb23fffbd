import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { readThrough } from '@/core/cache/readThrough';
import { accountChanged, client } from '@/core/api/client';
import { isGone } from '@/core/api/deleteAt';
import { eachOf } from '@/core/api/paging';

import { normalizeFood, recentFoodFrom } from '../foodRecords';
import type { FoodActions } from './types';

const SEARCH_PATH = '/api/nutrition/foods/search/';
const RECENT_PATH = '/api/nutrition/foods/recent/';

interface Question {
  path: string;
  params?: Record<string, string>;
  key?: string;
}

/** What the device keeps of an earlier question, at once, then the server's answer. Rejects when there is neither. */
const ask = ({ path, params, key = cacheKeyForRequest(path, params) }: Question, onData: (answer: unknown) => void) =>
  readThrough({
    key,
    ttlMs: CACHE_TTL.day,
    // In the aisle nobody knows whether there is reception.
    asksAnyway: true,
    fetcher: async () => (await client.get<unknown>(path, { params })).data,
    onData,
  });

export const foodActions: FoodActions = {
  async searchFoods(query, onFoods) {
    const key = cacheKeyForRequest(SEARCH_PATH, { q: query.trim().toLowerCase() });
    await ask({ path: SEARCH_PATH, params: { q: query }, key }, (answer) => onFoods(eachOf(answer, normalizeFood)));
  },

  async lookupBarcode(code) {
    const path = `/api/nutrition/foods/barcode/${encodeURIComponent(code)}/`;
    try {
      // A packet stays what it is: the first answer will do.
      return await new Promise((resolve, reject) => {
        const changed = () => reject(accountChanged());
        ask({ path }, (answer) => resolve(normalizeFood(answer))).then(changed, reject);
      });
    } catch (error) {
      if (isGone(error)) return null;
      throw error;
    }
  },

  async fetchRecentFoods(onFoods) {
    await ask({ path: RECENT_PATH }, (answer) => onFoods(eachOf(answer, recentFoodFrom)));
  },
};
