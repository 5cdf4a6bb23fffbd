/*
 * Waits for a pause in typing, asks findMatches, and stores the answer with the title it was asked
 * for. Comparing that title with the current one tells each render whether the list is final or
 * still loading.
 */
import { useEffect, useState } from 'react';

import { logFailure } from '@/core/logFailure';
import type { Exercise } from '@/exercises/records';

import { findMatches, normalizeExerciseTitleForMatch } from './matches';

const SUGGESTIONS = 6;
const PAUSE_MS = 220;

interface TitleSuggestions {
  exercises: readonly Exercise[];
  isLoading: boolean;
}

/** Exercises for a title that is being typed. Until the server has answered, those it named before that still fit. */
export function useTitleSuggestions(title: string): TitleSuggestions {
  const [answer, setAnswer] = useState({ title: '', exercises: [] as Exercise[] });

  useEffect(() => {
    // Clearing the timer can't recall a request already sent, so this flag keeps its late answer
    // from replacing a newer one.
    let isWanted = true;
    const look = async () => {
      const exercises = await findMatches(title, SUGGESTIONS).catch((error: unknown) => {
        logFailure('Failed to fetch exercise title suggestions', error);
        // A failure counts as an empty answer, which ends the loading.
        return [];
      });
      if (isWanted) setAnswer({ title, exercises });
    };
    const pause = setTimeout(() => void look(), PAUSE_MS);
    return () => {
      isWanted = false;
      clearTimeout(pause);
    };
  }, [title]);

  if (answer.title === title) return { exercises: answer.exercises, isLoading: false };
  const wanted = normalizeExerciseTitleForMatch(title);
  const fits = ({ name }: Exercise) => normalizeExerciseTitleForMatch(name).includes(wanted);
  return { exercises: answer.exercises.filter(fits), isLoading: true };
}
