import { useEffect, useLayoutEffect, useState } from 'react';

import { localToday, type LocalDate } from '@/core/localDate';
import { lifecycle } from '@/native/lifecycle';
import { useToday } from '@/shell/useToday';

import { useNutritionStore } from '../store';

const shownFrom = (day: LocalDate) => ({ day, isToday: day === localToday() });

/**
 * The day of the diary. "Today" moves along when the app comes back on another day, and not before: what somebody logs
 * around midnight would vanish from under their eyes. A day that was chosen stays.
 */
export function useShownDay() {
  const today = useToday();
  const [{ day }, setShown] = useState(() => shownFrom(localToday()));
  useEffect(
    () =>
      lifecycle.subscribe((state) => {
        if (state === 'active') setShown((shown) => (shown.isToday ? shownFrom(localToday()) : shown));
      }),
    [],
  );
  const showDay = useNutritionStore((store) => store.showDay);
  // Before anything is drawn, so that no day shows the meals of another.
  useLayoutEffect(() => showDay(day), [showDay, day]);

  return { day, today, goTo: (next: LocalDate) => setShown(shownFrom(next)) };
}
