import { useState } from 'react';

import type { CoachSearchResult } from '@/coaching/records';
import { useCoachingStore } from '@/coaching/store';
import { useSearch } from '@/shell/useSearch';

const SHORTEST_QUERY = 2;
const PAUSE_MS = 400;

/** Which trainer a new member names, if any. Searches by user name once somebody pauses in typing. */
export function useTrainerChoice() {
  const findCoaches = useCoachingStore((state) => state.findCoaches);
  const [unfolded, setUnfolded] = useState(false);
  const [trainer, setTrainer] = useState<CoachSearchResult | null>(null);
  const [typed, setTyped] = useState('');
  const query = typed.trim();
  const answer = useSearch({
    query: query.length < SHORTEST_QUERY ? null : query,
    search: findCoaches,
    pauseMs: PAUSE_MS,
  });

  const search = (text: string) => setTyped(text.replace(/^@/, ''));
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
    searching: answer.isSearching,
    found: answer.items,
    /** The search for what stands in the field has ended, and there is no such trainer. */
    foundNobody: answer.isAnswered && answer.items.length === 0,
  };
}

export type TrainerChoice = ReturnType<typeof useTrainerChoice>;
