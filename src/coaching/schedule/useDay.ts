import { useState } from 'react';

import type { LocalDate } from '@/core/localDate';

/** A day that somebody chooses, and today until then: it moves along with `today`. */
export function useDay(today: LocalDate) {
  const [chosen, setChosen] = useState<LocalDate | null>(null);
  return [chosen ?? today, (day: LocalDate) => setChosen(day === today ? null : day)] as const;
}
