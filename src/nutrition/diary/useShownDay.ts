import { useCallback, useEffect, useLayoutEffect, useState } from 'react';

import { localToday, type LocalDate } from '@/core/localDate';
import { lifecycle } from '@/native/lifecycle';
import { useToday } from '@/shell/useToday';

import { useNutritionStore } from '../store';

const shownFrom = (day: LocalDate) => ({ day, isToday: day === localToday() });

/**
 * A day that somebody fills in. "Today" moves along when the app comes back on another day, and not before: what they log
 * around midnight would vanish from under their eyes. A day that was chosen stays.
 */
export function useMovingDay(first: LocalDate) {
  const [{ day }, setShown] = useState(() => shownFrom(first));
  useEffect(
    () =>
      lifecycle.subscribe((state) => {
        if (state === 'active') setShown((shown) => (shown.isToday ? shownFrom(localToday()) : shown));
      }),
    [],
  );
  const goTo = useCallback((next: LocalDate) => {
    const chosen = shownFrom(next);
    setShown((shown) => (shown.day === next && shown.isToday === chosen.isToday ? shown : chosen));
  }, []);
  return { day, goTo };
}

/** The day of the diary. */
export function useShownDay() {
  const today = useToday();
  const { day, goTo } = useMovingDay(localToday());
  const showDay = useNutritionStore((store) => store.showDay);
  // Before anything is drawn, so that no day shows the meals of another.
  useLayoutEffect(() => showDay(day), [showDay, day]);
  // Whoever has logged food for another day, from wherever, finds it here.
  useEffect(
    () =>
      useNutritionStore.subscribe(({ mealsDate }, before) => {
        if (mealsDate !== null && mealsDate !== before.mealsDate) goTo(mealsDate);
      }),
    [goTo],
  );
  return { day, today, goTo };
}
