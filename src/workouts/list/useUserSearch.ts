/*
 * Searches people by name while somebody types, and keeps late answers from replacing newer ones.
 * Each change of the trimmed words cancels the waiting timer and marks a running search as
 * overtaken, then starts the pause again. Former results stay until the next answer, or until the
 * field is empty.
 */
import { useEffect, useState } from 'react';

import { logFailure } from '@/core/logFailure';

import { useStore } from '../store';
import type { FoundPerson } from '../sync/types';

const PAUSE_MS = 250;

interface Answer {
  /** What was searched for. */
  words: string;
  /**
   * Empty after a failure as well; `hasFailed` tells the two apart.
   */
  people: readonly FoundPerson[];
  hasFailed?: boolean;
}

const nobody: Answer = { words: '', people: [] };

/** People by user name, once somebody pauses in typing. */
export function useUserSearch(query: string) {
  const findPeople = useStore((store) => store.findPeople);
  const [answer, setAnswer] = useState(nobody);
  const [searching, setSearching] = useState(false);
  const words = query.trim();

  useEffect(() => {
    if (!words) return;
    let isOvertaken = false;
    const search = async () => {
      setSearching(true);
      const found = await findPeople(words).then(
        (people): Answer => ({ words, people }),
        (error: unknown): Answer => {
          logFailure('Failed to search users for mention', error);
          return { words, people: [], hasFailed: true };
        },
      );
      // The request itself isn't cancelled, so its answer may arrive after the words have changed.
      if (isOvertaken) return;
      setAnswer(found);
      setSearching(false);
    };
    const timer = setTimeout(() => void search(), PAUSE_MS);
    return () => {
      isOvertaken = true;
      clearTimeout(timer);
      setSearching(false);
    };
  }, [words, findPeople]);

  // An emptied field hides the last answer at once, without a search.
  const { people: found, hasFailed = false } = words ? answer : nobody;
  /** Nobody was found for exactly what stands there now. */
  const isWithoutMatch = words !== '' && answer.words === words && found.length === 0 && !hasFailed;
  return { found, searching, hasFailed, isWithoutMatch };
}
