import { useLayoutEffect, useState } from 'react';

import { localToday, type LocalDate } from '@/core/localDate';
import { useToday } from '@/shell/useToday';

import { useNutritionStore } from '../store';

/** The day of the diary. "Today" moves along when the app comes back on another day; a day that was chosen stays. */
export function useShownDay() {
  const today = useToday();
  const [chosen, setChosen] = useState<LocalDate | null>(null);
  const day = chosen ?? today;
  const showDay = useNutritionStore((store) => store.showDay);
  // Before anything is drawn, so that no day shows the meals of another.
  useLayoutEffect(() => showDay(day), [showDay, day]);

  return { day, today, goTo: (next: LocalDate) => setChosen(next === localToday() ? null : next) };
}
