import { rememberViewer } from '@/core/session/viewer';

import type { Exercise } from './records';
import { useExerciseStore } from './store';

/** What the server has last confirmed of fields that are being changed, and how many changes it hasn't answered yet. */
const running = new Map<string, { confirmed: Partial<Exercise>; unanswered: number }>();

/**
 * Shows a change in every list at once and sends it after those before it, however quickly they follow each other. When
 * the last one is answered, the exercise is what the server says, so a refused change undoes itself. `send` gives the
 * fields as the server has them then; what it rejects with is thrown. `showElsewhere` is for who keeps exercises of
 * their own.
 */
export async function changeExercise(
  exercise: Pick<Exercise, 'id'> & Partial<Exercise>,
  change: Partial<Exercise>,
  send: () => Promise<Partial<Exercise>>,
  showElsewhere: (fields: Partial<Exercise>) => void = () => {},
): Promise<void> {
  const isSameViewer = rememberViewer();
  const names = Object.keys(change) as (keyof Exercise)[];
  const key = `change of exercise ${exercise.id}: ${names.join()}`;
  const state = running.get(key) ?? {
    confirmed: Object.fromEntries(names.map((name) => [name, exercise[name]])),
    unanswered: 0,
  };
  running.set(key, state);
  state.unanswered += 1;
  showElsewhere(change);
  try {
    state.confirmed = await useExerciseStore.getState().editExercise(exercise.id, change, send);
  } finally {
    state.unanswered -= 1;
    if (state.unanswered === 0) {
      running.delete(key);
      if (isSameViewer()) showElsewhere(state.confirmed);
    }
  }
}
