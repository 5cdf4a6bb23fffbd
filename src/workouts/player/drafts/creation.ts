import { Keyboard } from 'react-native';

import { isUnanswered } from '@/core/api/apiRequest';
import { isEndedBySession } from '@/core/api/client';
import { createExerciseCreator } from '@/exercises/createExercise';
import type { Exercise } from '@/exercises/records';
import { useExerciseStore } from '@/exercises/store';
import { appAlert } from '@/shell/dialog/appAlert';

import { openPlayers } from '../openPlayers';
import { keepOnDevice, save } from '../saving';
import type { Player } from '../state';
import { persistExistingTitle } from './rename';

export const NEW_TITLE = 'New Exercise';
const KEPT = 'It could not be created yet. This phone keeps it, and it is there when you open the workout again.';

/** The draft that is becoming an exercise, one at a time in a player. */
const running = new WeakMap<Player, { key: string; done: Promise<boolean> }>();

/** By the keys of the drafts that couldn't become one yet: an attempt may have succeeded, and only its answer got lost. */
const creators = new Map<string, ReturnType<typeof createExerciseCreator>>();
export const wasTried = (key: string): boolean => creators.has(key);

/** The keys of those whose last attempt nobody answered. */
const unanswered = new Set<string>();
/** There was no reception. The device keeps the draft, and has it in the workout the next time. */
export const waitsForReception = (key: string): boolean => unanswered.has(key);

export const isDraft = (player: Player, key: string): boolean => Boolean(player.getState().entryOf(key)?.isDraft);

/** Empty for what is no draft. */
export const draftTitle = (player: Player, key: string): string =>
  (isDraft(player, key) && player.getState().entryOf(key)?.draftTitle?.trim()) || '';

export const isTyping = (player: Player, key: string): boolean => player.getState().titleEdit?.key === key;

export const isBecomingExercise = (player: Player, key: string): boolean => running.get(player)?.key === key;

/** Resolves when no draft is becoming an exercise. */
export async function whenIdle(player: Player): Promise<void> {
  for (let work = running.get(player); work; work = running.get(player)) await work.done;
}

/**
 * Runs the steps that make an exercise of a draft, which tell whether it has become one. What they reject with is said,
 * and the draft stays as it is.
 */
export function makeExercise(player: Player, key: string, steps: () => Promise<boolean>): Promise<boolean> {
  const { set } = player.getState();
  const work = async () => {
    try {
      return await steps();
    } catch (error) {
      console.warn('Failed to create an exercise from a draft', error);
      const name = `“${draftTitle(player, key) || NEW_TITLE}”`;
      if (isUnanswered(error)) unanswered.add(key);
      if (openPlayers.has(player)) set({ saveError: `Could not create ${name}. Please try again.` });
      else if (isUnanswered(error)) appAlert(`${name} waits for a connection`, KEPT);
      else if (!isEndedBySession(error)) appAlert(`Could not create ${name}.`);
      return false;
    } finally {
      running.delete(player);
      set({ isMaterializing: false });
    }
  };
  unanswered.delete(key);
  set({ isMaterializing: true });
  keepOnDevice(player);
  const done = work();
  running.set(player, { key, done });
  return done;
}

/** Creates the exercise that a draft stands for, and puts it in the draft's place. */
export async function materializeDraftExercise(player: Player, key: string): Promise<boolean> {
  const name = draftTitle(player, key) || NEW_TITLE;
  const create = creators.get(key) ?? createExerciseCreator();
  creators.set(key, create);
  const id = await create({ name, muscleGroup: '' });
  creators.delete(key);

  if (!isDraft(player, key)) {
    // Another exercise was chosen for it meanwhile, so nothing uses the new one.
    const { deleteExercise } = useExerciseStore.getState();
    deleteExercise(id).catch((error: unknown) => console.warn('An unused exercise stays', error));
    return true;
  }
  const typed = draftTitle(player, key);
  player.getState().replaceDraft(key, { id, name, isOwner: true });
  // Somebody typed on while the server was at work. Whoever still does saves the title by leaving it.
  if (!isTyping(player, key)) persistExistingTitle(player, key, typed);
  void save(player);
  return true;
}

/** Makes sure that an entry has a real exercise, and gives its id; null when it couldn't be created. */
export async function ensureMaterialized(player: Player, key: string): Promise<string | null> {
  await whenIdle(player);
  if (isDraft(player, key)) await makeExercise(player, key, () => materializeDraftExercise(player, key));
  return isDraft(player, key) ? null : (player.getState().entryOf(key)?.exerciseId ?? null);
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
