import type { KnownWorkouts } from './known';
import type { ReplaceOptions } from './picked';
import type {
  TemplateSet,
  WorkoutDetailPayload,
  WorkoutExerciseItem,
  WorkoutExercisePayload,
  WorkoutItemPayload,
} from '../records';

export interface WorkoutsState extends KnownWorkouts {
  /** True from the start, since nobody knows yet whether there are any workouts. */
  isLoadingWorkouts: boolean;
  /** The server's list has been shown, if only as the device keeps it: an empty one means that there are no workouts. */
  isListKnown: boolean;
  workoutLoadingById: Record<string, boolean>;
  /** Says which edit was taken back since the server didn't save it. */
  workoutSyncError: string | null;
  /** The exercises picked for a workout, in the order of picking. */
  selectedExerciseIds: string[];
  /** What the server calls the workouts that were made on this phone: a page or sheet may be open under the first id. */
  serverIds: Readonly<Record<string, string>>;
  /** The workout that the viewer made last, under the id that it had first. The list may not have it yet. */
  madeWorkoutId: string | null;
}

export interface LoadOptions {
  /** Ask the server in any case. */
  force?: boolean;
  /** How old a kept answer may be so that the server isn't asked; without it the server always is. */
  maxAgeMs?: number;
  /** Asks again also for workouts whose exercises are known, when these are older than `maxAgeMs`. */
  renew?: boolean;
}

/** Only `fetchWorkoutDetail` rejects. */
export interface WorkoutLoads {
  /** The first page anew; pages that were loaded below it stay. */
  loadWorkouts(options?: LoadOptions): Promise<void>;
  loadMoreWorkouts(): Promise<void>;
  loadWorkoutExercises(workoutId: string, options?: LoadOptions): Promise<void>;
  /** Leaves out the workouts whose exercises are known. */
  loadWorkoutExercisesBatch(workoutIds: readonly string[], options?: LoadOptions): Promise<void>;
  /**
   * The workout as the server has it once its running edits are saved, with notes and everything else: for who keeps a
   * list of their own, as the player does. The store takes the answer over as well. Rejects when there is none.
   */
  fetchWorkoutDetail(workoutId: string): Promise<WorkoutDetailPayload>;
}

/** Edits show at once, and are taken back when the server doesn't save them. */
export interface WorkoutEdits {
  /** The items in the order of their `order`. Resolves when saved or taken back. */
  reorderWorkoutExercises(workoutId: string, items: readonly WorkoutExerciseItem[]): Promise<void>;
  /**
   * Plans one set. It shows at once and reaches the server whenever there is a connection; resolves when the device
   * keeps it. A refused one is among the failed actions of `planSet`.
   */
  saveWorkoutExerciseTemplateSet(
    workoutId: string,
    workoutExerciseId: string,
    setNumber: number,
    values: Pick<TemplateSet, 'reps' | 'weightKg'>,
  ): Promise<void>;

  // The next four resolve as soon as the edit shows; the server is told meanwhile.
  /** Adds the picked exercises, or puts them in the place of one. */
  addExercisesToWorkout(workoutId: string, replace?: ReplaceOptions): Promise<void>;
  removeExercisesFromWorkout(workoutId: string, workoutExerciseIds: readonly (string | number)[]): Promise<void>;
  /** Somebody else's workout only leaves the viewer's list. */
  deleteWorkout(workoutId: string): Promise<void>;
  renameWorkout(workoutId: string, title: string): Promise<void>;

  // The next three resolve when the server has saved the edit, and reject otherwise. A repeated try adds nothing twice.
  addExerciseToWorkout(workoutId: string, exerciseId: string): Promise<void>;
  /** Gives the workout's id, empty where the server names none. */
  addExerciseToLastWorkout(exerciseId: string): Promise<string>;
  /** `before` are those whom somebody saw when they began to choose: whom another device has mentioned since stays. */
  mentionInWorkout(workoutId: string, usernames: string[], before: readonly string[]): Promise<void>;

  /**
   * Replaces a workout's whole list of exercises. `change` gets the list that the server has at that moment, after all
   * running edits, and gives the new one (`workoutExercisePayload` makes its elements): what it leaves out is deleted.
   * Nothing shows before the answer. Rejects when it isn't saved.
   */
  changeWorkoutExercises(
    workoutId: string,
    change: (items: WorkoutItemPayload[]) => WorkoutExercisePayload[],
  ): Promise<WorkoutDetailPayload>;
  /** Shows an exercise's new name in all workouts. The name itself is saved with the exercise. */
  renameExercise(exerciseId: string, name: string): void;
}

/** Each makes one workout, however often it has to be tried. */
export interface WorkoutCreates {
  /** Resolves as soon as the workout shows. When it can't be saved, its exercises are selected again. */
  createWorkoutFromSelection(): Promise<void>;
  /** Shows at once. Rejects, after taking it back, when it isn't saved. */
  createBlankWorkout(title: string): Promise<void>;
  /** Gives the copy's title. Rejects when there is none. */
  copyWorkout(workoutId: string, owner: string): Promise<string>;
}

export interface FoundPerson {
  id: number;
  username: string;
}

export interface WorkoutsActions extends WorkoutLoads, WorkoutEdits, WorkoutCreates {
  /** Whom to mention, by a part of their user name. Rejects when nobody could be asked. */
  findPeople(name: string): Promise<FoundPerson[]>;
  toggleExerciseSelection(exerciseId: string): void;
  clearSelection(): void;
  clearWorkoutSyncError(): void;
  /** For who has had the server make a workout without this store. */
  noteMadeWorkout(workoutId: string): void;
}

export type WorkoutsStore = WorkoutsState & WorkoutsActions;
