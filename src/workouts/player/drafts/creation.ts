import { Keyboard } from 'react-native';

import type { Exercise } from '@/exercises/records';
import { useExerciseStore } from '@/exercises/store';

import { save } from '../saving';
import type { Player } from '../state';

export const NEW_TITLE = 'New Exercise';

export const isDraft = (player: Player, key: string): boolean => Boolean(player.getState().entryOf(key)?.isDraft);

/** Empty for what is no draft. */
export const draftTitle = (player: Player, key: string): string =>
  (isDraft(player, key) && player.getState().entryOf(key)?.draftTitle?.trim()) || '';

export const isTyping = (player: Player, key: string): boolean => player.getState().titleEdit?.key === key;

/** The draft becomes an exercise, also without reception: the server makes it when it hears of the workout's changes. */
export function materializeDraftExercise(player: Player, key: string): void {
  const { entryOf, replaceDraft } = player.getState();
  const { exerciseId: id } = entryOf(key) ?? {};
  if (!id || !isDraft(player, key)) return;
  replaceDraft(key, { id, name: draftTitle(player, key) || NEW_TITLE, isOwner: true });
  void save(player);
}

/** Puts an exercise that exists already in the place of a draft. */
export function applyExistingExercise(player: Player, key: string, exercise: Exercise): void {
  if (!isDraft(player, key)) return;
  const { replaceDraft, set } = player.getState();
  set({ titleEdit: null });
  Keyboard.dismiss();
  replaceDraft(key, { ...exercise });
  void save(player);
  void useExerciseStore.getState().fetchExerciseById(exercise.id);
}
