import { useEffect, useState } from 'react';

import { subscribeConnectivity } from '@/core/connectivity';

import type { Food } from '../records';
import { useNutritionStore } from '../store';
import { nameWithBrand } from './amounts';
import { narrow } from './choices';

/** Typing sends one question for each pause. */
const PAUSE_MS = 450;
const SHORTEST = 2;

interface Answer {
  query: string;
  foods: readonly Food[];
  hasFailed: boolean;
}

const fitting = (foods: readonly Food[], query: string) => narrow(foods, query, nameWithBrand);
const noAnswer: Answer = { query: '', foods: [], hasFailed: false };

/**
 * Looks foods up in the database while somebody types. Until the answer is there, what the last one had and still fits
 * stays.
 */
export function useFoodSearch() {
  const searchFoods = useNutritionStore((store) => store.searchFoods);
  const [text, setText] = useState('');
  const [answer, setAnswer] = useState(noAnswer);
  const [attempt, setAttempt] = useState(0);
  const query = text.trim();
  const isSearch = query.length >= SHORTEST;
  const isAnswered = answer.query === query;
  const hasFailed = isSearch && isAnswered && answer.hasFailed;

  useEffect(() => {
    if (!isSearch) return;
    let isLate = false;
    const search = async () => {
      const show = (foods: readonly Food[]) => !isLate && setAnswer({ query, foods, hasFailed: false });
      const fail = () =>
        !isLate && setAnswer((before) => ({ query, foods: fitting(before.foods, query), hasFailed: true }));
      await searchFoods(query, show).catch(fail);
    };
    const pause = setTimeout(() => void search(), PAUSE_MS);
    const unsubscribe = subscribeConnectivity((isOnline) => isOnline && void search());
    return () => {
      isLate = true;
      clearTimeout(pause);
      unsubscribe();
    };
  }, [isSearch, query, searchFoods, attempt]);

  return {
    text,
    onType(next: string) {
      setText(next);
      if (next.trim().length < SHORTEST) setAnswer(noAnswer);
    },
    /** Without blanks around it. */
    query,
    isSearch,
    isSearching: isSearch && !isAnswered,
    hasFailed,
    retry() {
      // What fits stays, as if the query had just been typed.
      setAnswer({ ...answer, query: '' });
      setAttempt(attempt + 1);
    },
    foods: isAnswered ? answer.foods : fitting(answer.foods, query),
  };
}

export type FoodSearch = ReturnType<typeof useFoodSearch>;
