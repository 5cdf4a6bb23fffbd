import { Keyboard } from 'react-native';

import { isEndedBySession } from '@/core/client';
import { createExerciseCreator } from '@/exercises/createExercise';
import type { Exercise } from '@/exercises/records';
import { useExerciseStore } from '@/exercises/store';
import { appAlert } from '@/shell/dialog/appAlert';

import { save } from '../saving';
import type { Player } from '../state';
import { findDuplicateExerciseForTitle } from './matches';
import { persistExistingTitle } from './rename';

export const NEW_TITLE = 'New Exercise';

/** The draft that is becoming an exercise, one at a time in a player. */
const running = new WeakMap<Player, { key: string; done: Promise<boolean> }>();

/** By the drafts' keys, for as long as a draft couldn't be made into an exercise. */
const creators = new Map<string, ReturnType<typeof createExerciseCreator>>();

/** Players whose screen was left: there is nobody to ask any more. */
export const leftPlayers = new WeakSet<Player>();

const isDraft = (player: Player, key: string) => Boolean(player.getState().entryOf(key)?.isDraft);
const isTyping = (player: Player, key: string) => player.getState().titleEdit?.key === key;

/** Empty for what is no draft. */
export const draftTitle = (player: Player, key: string): string =>
  (isDraft(player, key) && player.getState().entryOf(key)?.draftTitle?.trim()) || '';

/** Resolves when none is becoming an exercise. */
export async function whenIdle(player: Player): Promise<void> {
  for (let work = running.get(player); work; work = running.get(player)) await work.done;
}

/** `make` tells whether the draft has become an exercise. What it rejects with is said, and the draft stays. */
function makeExercise(player: Player, key: string, make: () => Promise<boolean>): Promise<boolean> {
  const { set } = player.getState();
  const work = async () => {
    try {
      return await make();
    } catch (error) {
      console.warn('Failed to create an exercise from a draft', error);
      const problem = `Could not create “${draftTitle(player, key) || NEW_TITLE}”.`;
      if (isEndedBySession(error)) return false;
      if (leftPlayers.has(player)) appAlert(problem);
      else set({ saveError: `${problem} Please try again.` });
      return false;
    } finally {
      running.delete(player);
      set({ isMaterializing: false });
    }
  };
  set({ isMaterializing: true });
  const done = work();
  running.set(player, { key, done });
  return done;
}

/** Creates the exercise that a draft stands for, and puts it in the draft's place. */
async function materializeDraftExercise(player: Player, key: string): Promise<void> {
  const name = draftTitle(player, key) || NEW_TITLE;
  const create = creators.get(key) ?? createExerciseCreator();
  creators.set(key, create);
  const id = await create({ name, muscleGroup: '' });
  creators.delete(key);

  if (!isDraft(player, key)) {
    // Another exercise was chosen for it meanwhile.
    void useExerciseStore
      .getState()
      .deleteExercise(id)
      .catch(() => {});
    return;
  }
  const typed = draftTitle(player, key);
  player.getState().replaceDraft(key, { id, name, isOwner: true });
  // Typed on while the server was at work. Where that still goes on, the field is saved when it is left.
  if (!isTyping(player, key)) persistExistingTitle(player, key, typed);
  void save(player);
}

/** Makes sure that an entry has a real exercise, and gives its id; null when it couldn't be created. */
export async function ensureMaterialized(player: Player, key: string): Promise<string | null> {
  for (let work = running.get(player); work; work = running.get(player)) {
    const isDone = await work.done;
    if (work.key === key && !isDone) return null;
  }
  if (isDraft(player, key)) {
    await makeExercise(player, key, async () => {
      await materializeDraftExercise(player, key);
      return true;
    });
  }
  const entry = player.getState().entryOf(key);
  return entry && !entry.isDraft ? entry.exerciseId : null;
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

/** The newest question about each draft that hasn't been asked yet. */
const questions = new Map<string, Exercise>();

/** Asks which exercise is meant, once nothing else is open and nobody is typing. */
function askForExisting(player: Player, key: string, title: string, exercise: Exercise): void {
  questions.set(key, exercise);
  /** False when it has to wait. */
  const ask = () => {
    if (questions.get(key) !== exercise || draftTitle(player, key) !== title) return true;
    const { dialog, titleEdit, openDialog, set } = player.getState();
    if (dialog || titleEdit) return false;
    questions.delete(key);
    set({ areControlsVisible: true });
    openDialog({ name: 'existingExercise', key, title, exercise });
    return true;
  };
  if (ask()) return;
  const stop = player.subscribe(() => {
    if (ask()) stop();
  });
}

/**
 * Creates the exercise that a draft's title names, unless there is one with that title: then the viewer is asked. False
 * when the draft stays one for now.
 */
export async function persistDraftFromTitle(
  player: Player,
  key: string,
  { skipDuplicateCheck = false } = {},
): Promise<boolean> {
  if (!draftTitle(player, key)) return true;
  if (running.has(player)) return false;

  /** An earlier attempt may have created it, although its answer got lost. */
  const isOwnAttempt = ({ isOwner, thumbnailUrl }: Exercise) => creators.has(key) && isOwner && !thumbnailUrl;
  const persist = async (title: string): Promise<boolean> => {
    const duplicate = skipDuplicateCheck ? undefined : await findDuplicateExerciseForTitle(title);
    const newest = draftTitle(player, key);
    if (!newest) return !isDraft(player, key);
    if (newest !== title) return isTyping(player, key) ? false : persist(newest);
    if (!duplicate || isOwnAttempt(duplicate)) {
      await materializeDraftExercise(player, key);
    } else if (leftPlayers.has(player)) {
      applyExistingExercise(player, key, duplicate);
    } else {
      askForExisting(player, key, title, duplicate);
      return false;
    }
    return true;
  };
  return makeExercise(player, key, () => persist(draftTitle(player, key)));
}
