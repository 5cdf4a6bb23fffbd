import type { LocalDate } from '@/core/localDate';

import type { Workout } from '../records';
import { groupWorkouts } from './dayGroups';

/** The list knows no sections: their headings are rows like the cards. */
export type ListRow = { key: string } & ({ kind: 'heading'; title: string } | { kind: 'card'; workout: Workout });

/** The same row for the same workout, so that a list that grows draws none of its cards anew. */
const cards = new WeakMap<Workout, ListRow>();
function cardOf(workout: Workout): ListRow {
  const card = cards.get(workout) ?? { key: workout.id, kind: 'card', workout };
  cards.set(workout, card);
  return card;
}

const headings = new Map<string, ListRow>();
function headingOf(title: string): ListRow {
  const heading = headings.get(title) ?? { key: `heading ${title}`, kind: 'heading', title };
  headings.set(title, heading);
  return heading;
}

export const listRows = (workouts: readonly Workout[], today: LocalDate): ListRow[] =>
  groupWorkouts(workouts, today).flatMap(({ title, data }) => [headingOf(title), ...data.map(cardOf)]);
