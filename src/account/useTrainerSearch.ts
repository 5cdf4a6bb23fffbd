import { useEffect, useState } from 'react';

import type { CoachSearchResult } from '@/coaching/records';
import { useCoachingStore } from '@/coaching/store';

const SHORTEST_QUERY = 2;
const PAUSE_MS = 400;

interface Answer {
  query: string;
  trainers: CoachSearchResult[];
}
const NO_ANSWER: Answer = { query: '', trainers: [] };

/** Searches trainers by user name once somebody pauses in typing. */
export function useTrainerSearch() {
  const findCoaches = useCoachingStore((state) => state.findCoaches);
  const [typed, setTyped] = useState('');
  const [answer, setAnswer] = useState(NO_ANSWER);
  const [searching, setSearching] = useState(false);
  const query = typed.trim();

  useEffect(() => {
    if (query.length < SHORTEST_QUERY) return;
    let overtaken = false;
    const search = async () => {
      setSearching(true);
      try {
        const trainers = await findCoaches(query);
        if (!overtaken) setAnswer({ query, trainers });
      } catch {
        // The search is a convenience: what was found before stays.
      }
      if (!overtaken) setSearching(false);
    };
    const timer = setTimeout(search, PAUSE_MS);
    return () => {
      overtaken = true;
      clearTimeout(timer);
      setSearching(false);
    };
  }, [query, findCoaches]);

  return {
    typed,
    searching,
    trainers: answer.trainers,
    /** The search for what stands in the field has ended, and nobody was found. */
    foundNobody: answer.query === query && query !== '' && answer.trainers.length === 0,
    search(text: string) {
      const next = text.replace(/^@/, '');
      setTyped(next);
      if (next.trim().length < SHORTEST_QUERY) setAnswer(NO_ANSWER);
    },
  };
}

export type TrainerSearch = ReturnType<typeof useTrainerSearch>;
