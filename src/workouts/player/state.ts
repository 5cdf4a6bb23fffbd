import { createContext, useContext } from 'react';

import { createScreenStore } from '@/core/accountStore';
import type { Exercise } from '@/exercises/records';

import {
  isStartedDraft,
  withDraftTitle,
  withExerciseFields,
  withExerciseForDraft,
  withLoaded,
  withPickedForDraft,
  withoutSaved,
  withValue,
  withValues,
} from './entries';
import {
  draftEntry,
  type EntryExercise,
  type EntryValues,
  type MetricField,
  type PlayerExerciseEntry,
} from './records';

/** What lies over the player. Those with a key are about that entry, whichever is the current one when they end. */
export type PlayerDialog =
  | { name: 'addExercise' }
  | { name: 'metric'; key: string; field: MetricField }
  | { name: 'notes' | 'history'; key: string }
  | { name: 'finishing' | 'finished' };

export interface PlayerState {
  /** What the server calls it, as soon as that is known: a workout that was just made has an id of the phone's own. */
  workoutId: string;
  /** Null while nothing is known of the workout. */
  workoutTitle: string | null;
  /** Whose workout it is, when it was opened from somebody else's page: then it is only shown. */
  readonly username: string | null;
  /** The viewer may change the workout itself. Who is only mentioned in it trains it, and can't. */
  canEdit: boolean;

  entries: PlayerExerciseEntry[];
  currentIndex: number;
  /** The exercise to begin with, until the viewer goes to another one. */
  wantedExerciseId: string | null;
  /** The entry at which an earlier player was interrupted, until the viewer goes to another one. */
  resumedKey: string | null;
  /** The draft in whose place an exercise is being picked, and which one that is once it is chosen. */
  picking: { key: string; exerciseId?: string } | null;
  /** Whether the server has been heard since the player was opened for this exercise. */
  answer: 'awaited' | 'here' | 'failed';

  isMuted: boolean;
  areFieldsCollapsed: boolean;
  /** False while the film has the whole screen. */
  areControlsVisible: boolean;
  isKeyboardShown: boolean;
  /** As the panel has reported it; 0 before. */
  panelHeight: number;

  dialog: PlayerDialog | null;
  /** The title that is being typed. That of a draft is also in its entry. */
  titleEdit: { key: string; text: string } | null;
  /** An exercise that already has the title of a draft: the viewer is asked which one is meant. */
  existing: { key: string; title: string; exercise: Exercise } | null;
  /** The server is being asked whether there is an exercise with a draft's title. */
  isTitleChecked: boolean;
  /** Names what is changed until the workout is finished; then another training begins. */
  trainingId: string;
}

/**
 * Everything that changes an entry takes its key, and everything that changes an exercise takes its id. So a change fits
 * the list of the moment, also after a wait in which the viewer has gone on or the list was loaded again.
 */
export interface PlayerActions {
  /** False once its viewer has signed out: from then on nothing of it may be stored or sent. */
  isCurrent(): boolean;
  currentEntry(): PlayerExerciseEntry | undefined;
  entryOf(key: string): PlayerExerciseEntry | undefined;

  showNext(): void;
  showPrevious(): void;
  /** Goes on with an entry, as soon as that is there. */
  resume(key: string): void;

  /** Changes what the workout says about an entry. `save` of saving.ts queues it. */
  editValues(key: string, values: Partial<EntryValues>): void;
  /** Shows a value of the workout that reaches the server on another way. */
  takeValue(key: string, field: MetricField, value: string): void;
  /** Changes what is known of an exercise, such as its name or its film. */
  updateExercise(exerciseId: string, fields: EntryExercise): void;
  /** Adds an exercise without a name at the end, and shows it. */
  addDraft(): PlayerExerciseEntry;
  setDraftTitle(key: string, title: string): void;
  /** Puts an exercise, new or existing, in the place of a draft. */
  replaceDraft(key: string, exercise: EntryExercise & { id: string | number }): void;

  /** Takes a list from the server or from the device. `sent` are the entries whose changes it contains. */
  install(loaded: readonly PlayerExerciseEntry[], sent?: readonly PlayerExerciseEntry[]): void;

  openDialog(dialog: PlayerDialog): void;
  closeDialog(): void;
  set(flags: Partial<PlayerFlags>): void;
}

/** What has no rules of its own. */
export type PlayerFlags = Omit<PlayerState, 'username' | 'entries' | 'currentIndex' | 'dialog'>;

export const newTrainingId = () => `${Date.now()}-${Math.random().toString(36).slice(2)}`;

export const createPlayer = (workoutId: string, username: string | null = null) =>
  createScreenStore<PlayerState, PlayerActions>(
    {
      workoutId,
      workoutTitle: null,
      username,
      canEdit: username === null,
      entries: [],
      currentIndex: 0,
      wantedExerciseId: null,
      resumedKey: null,
      picking: null,
      answer: 'awaited',
      isMuted: false,
      areFieldsCollapsed: false,
      areControlsVisible: true,
      isKeyboardShown: false,
      panelHeight: 0,
      dialog: null,
      titleEdit: null,
      existing: null,
      isTitleChecked: false,
      trainingId: newTrainingId(),
    },
    ({ get, set, isCurrent }) => {
      const show = (index: number) => {
        if (get().entries[index]) set({ currentIndex: index, wantedExerciseId: null, resumedKey: null });
      };
      const change = (changed: (entries: PlayerExerciseEntry[]) => PlayerExerciseEntry[]) =>
        set(({ entries }) => ({ entries: changed(entries) }));
      return {
        isCurrent,
        currentEntry: () => get().entries[get().currentIndex],
        entryOf: (key) => get().entries.find((entry) => entry.key === key),

        showNext: () => show(get().currentIndex + 1),
        showPrevious: () => show(get().currentIndex - 1),
        resume(key) {
          show(get().entries.findIndex((entry) => entry.key === key));
          set({ wantedExerciseId: null, resumedKey: key });
        },

        editValues: (key, values) => change((entries) => withValues(entries, key, values)),
        takeValue: (key, field, value) => change((entries) => withValue(entries, key, field, value)),
        updateExercise: (exerciseId, fields) => change((entries) => withExerciseFields(entries, exerciseId, fields)),
        addDraft() {
          const draft = draftEntry(get().entries.length);
          change((entries) => [...entries, draft]);
          show(get().entries.length - 1);
          return draft;
        },
        setDraftTitle: (key, title) => change((entries) => withDraftTitle(entries, key, title)),
        replaceDraft: (key, exercise) => change((entries) => withExerciseForDraft(entries, key, exercise)),

        install: (loaded, sent = []) =>
          set(({ entries: shown, currentIndex, wantedExerciseId, resumedKey, picking }) => {
            const merged = withLoaded(withoutSaved(shown, sent), loaded);
            const all = picking ? withPickedForDraft(merged, picking) : merged;
            const current =
              all.find(({ exerciseId }) => exerciseId === wantedExerciseId) ??
              all.find(({ key }) => key === resumedKey) ??
              all.find(({ key }) => key === shown[currentIndex]?.key);
            // A draft that holds nothing is only there for who looks at it.
            const entries = all.filter((entry) => entry === current || !entry.isDraft || isStartedDraft(entry));
            // The current exercise may be gone, and with it the end of the list.
            const last = Math.max(0, entries.length - 1);
            return { entries, currentIndex: current ? entries.indexOf(current) : Math.min(currentIndex, last) };
          }),

        openDialog: (dialog) => set({ dialog }),
        closeDialog: () => set({ dialog: null }),
        set: (flags) => set(flags),
      };
    },
  );

/** The state that all parts of one player screen share. It lives as long as the screen. */
export type Player = ReturnType<typeof createPlayer>;

export const PlayerContext = createContext<Player | null>(null);

/** For actions, which read the newest state with `getState()`. */
export function usePlayerStore(): Player {
  const player = useContext(PlayerContext);
  if (!player) throw new Error('This belongs into a workout player.');
  return player;
}

/**
 * Whether there is an exercise to show. One that was asked for and has yet to come is waited for: another one would only
 * flash.
 */
export function hasExercise({ entries, wantedExerciseId: wanted, answer }: PlayerState): boolean {
  const isComing = answer === 'awaited' && wanted !== null && entries.every(({ exerciseId }) => exerciseId !== wanted);
  return entries.length > 0 && !isComing;
}

/** For what is drawn. */
export const usePlayer = <Selected>(select: (player: PlayerState & PlayerActions) => Selected): Selected =>
  usePlayerStore()(select);
