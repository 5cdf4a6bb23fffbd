import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { cachedFetch } from '@/core/cache/readThrough';
import { client } from '@/core/client';

import { normalizeFood, recentFoodFrom, resultsOf } from '../records';
import { isGone } from './answers';
import type { FoodActions } from './types';

const SEARCH_PATH = '/api/nutrition/foods/search/';
const RECENT_PATH = '/api/nutrition/foods/recent/';

/** The server's answer; without one, what the device keeps of an earlier question. */
const ask = async (key: string, path: string, params?: Record<string, string | number>): Promise<unknown> => {
  const fetcher = async () => (await client.get(path, { params })).data;
  return (await cachedFetch({ key, fetcher, ttlMs: CACHE_TTL.day })).value;
};

export const foodActions: FoodActions = {
  async searchFoods(query) {
    const key = cacheKeyForRequest(SEARCH_PATH, { q: query.trim().toLowerCase() });
    return resultsOf(await ask(key, SEARCH_PATH, { q: query }), normalizeFood);
  },

  async lookupBarcode(code) {
    const path = `/api/nutrition/foods/barcode/${encodeURIComponent(code)}/`;
    try {
      return normalizeFood(await ask(cacheKeyForRequest(path), path));
    } catch (error) {
      if (isGone(error)) return null;
      throw error;
    }
  },

  fetchRecentFoods: async () => resultsOf(await ask(cacheKeyForRequest(RECENT_PATH), RECENT_PATH), recentFoodFrom),
};
