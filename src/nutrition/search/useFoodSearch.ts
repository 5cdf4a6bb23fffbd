/*
 * Turns typed text into a list of foods: the text is trimmed, handed to the shared search hook
 * once it is long enough, and comes back with the state that the list shows.
 */
import { useState } from 'react';

import { useSearch } from '@/shell/useSearch';

import type { Food } from '../foodRecords';
import { useNutritionStore } from '../store';
import { nameWithBrand } from './amounts';
import { narrow } from './choices';

const PAUSE_MS = 450;
const SHORTEST = 2;

/**
 * Asks the word filter about a single food, so a brand can match as well as a name.
 */
const fits = (food: Food, query: string) => narrow([food], query, nameWithBrand).length > 0;

/** Looks foods up in the database while somebody types. */
export function useFoodSearch() {
  const search = useNutritionStore((store) => store.searchFoods);
  const [text, setText] = useState('');
  const query = text.trim();
  const isSearch = query.length >= SHORTEST;
  const { items, isAnswered, hasFailed, retry } = useSearch({
    query: isSearch ? query : null,
    search,
    pauseMs: PAUSE_MS,
    fits,
  });
  return {
    text,
    onType: setText,
    /** Without blanks around it. */
    query,
    isSearch,
    isSearching: isSearch && !isAnswered && !hasFailed,
    hasFailed,
    retry,
    foods: items,
  };
}

export type FoodSearch = ReturnType<typeof useFoodSearch>;
