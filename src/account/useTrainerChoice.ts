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

/** Which trainer a new member names, if any. Searches by user name once somebody pauses in typing. */
export function useTrainerChoice() {
  const findCoaches = useCoachingStore((state) => state.findCoaches);
  const [unfolded, setUnfolded] = useState(false);
  const [trainer, setTrainer] = useState<CoachSearchResult | null>(null);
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

  const search = (text: string) => {
    const next = text.replace(/^@/, '');
    setTyped(next);
    if (next.trim().length < SHORTEST_QUERY) setAnswer(NO_ANSWER);
  };
  return {
    open: unfolded || trainer !== null,
    toggle: () => setUnfolded(!unfolded),
    trainer,
    choose(chosen: CoachSearchResult | null) {
      setTrainer(chosen);
      search('');
    },
    typed,
    search,
    searching,
    found: answer.trainers,
    /** The search for what stands in the field has ended, and there is no such trainer. */
    foundNobody: answer.query === query && query !== '' && answer.trainers.length === 0,
  };
}

export type TrainerChoice = ReturnType<typeof useTrainerChoice>;
