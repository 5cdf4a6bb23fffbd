import type { LocalDate } from '@/core/localDate';

import type { Workout } from '../records';
import { groupWorkouts } from './dayGroups';

/** The list knows no sections: their headings are rows like the cards. */
export type ListRow = { key: string } & ({ kind: 'heading'; title: string } | { kind: 'card'; workout: Workout });

export const listRows = (workouts: readonly Workout[], today: LocalDate): ListRow[] =>
  groupWorkouts(workouts, today).flatMap(({ title, data }): ListRow[] => [
    { key: `heading ${title}`, kind: 'heading', title },
    ...data.map((workout): ListRow => ({ key: workout.id, kind: 'card', workout })),
  ]);
