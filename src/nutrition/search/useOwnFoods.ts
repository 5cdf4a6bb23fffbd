import { useEffect, useMemo, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';

import type { RecentFood } from '../foodRecords';
import { useNutritionStore } from '../store';
import { vaultChoices, type Choice } from './choices';
import { loadOwnFoods } from './loadOwnFoods';

/** What stands above the last foods. */
const ABOVE = ['slots', 'templates', 'recipes', 'savedMeals'] as const;

/** What somebody keeps or has eaten lately, and the sections that it can go to. */
export function useOwnFoods() {
  const lists = useNutritionStore(
    useShallow(({ templates, recipes, savedMeals }) => ({ templates, recipes, savedMeals })),
  );
  const isAboveKnown = useNutritionStore(({ known }) => ABOVE.every((name) => known[name]));
  const [recent, setRecent] = useState<readonly RecentFood[]>([]);
  const [isLoaded, setIsLoaded] = useState(false);

  useEffect(() => {
    void loadOwnFoods(setRecent).then(() => setIsLoaded(true));
  }, []);

  const vault = useMemo(() => vaultChoices(lists), [lists]);
  const recents = useMemo(() => recent.map((record): Choice => ({ kind: 'recent', record })), [recent]);
  const own = useMemo(() => [...vault, ...recents], [vault, recents]);
  return {
    vault,
    recents,
    own,
    isLoaded,
    /** Nothing will push the foods down any more, away from the finger that is about to choose one. */
    isInPlace: isLoaded || isAboveKnown,
  };
}
