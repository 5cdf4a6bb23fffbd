/*
 * Keeps the progress of the viewer and of each client looked at, in four parts that load and fail
 * independently. loadPart marks an unknown part as on its way, asks the coaching store for it and
 * puts the answer, or null, into that person's entry. All of this goes through an edited copy,
 * which lays the viewer's queued weigh-ins over what was loaded, so that they show before they are
 * sent. A finished weigh-in makes the weight load again. Screens read an entry through progressOf.
 */
import { createAccountStore } from '@/core/accountStore';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { logFailure } from '@/core/logFailure';
import { alsoChanges } from '@/core/queue/defineAction';
import { onActionDone } from '@/core/queue/state';
import type { WeightEntry } from '@/nutrition/coachRecords';
import { queueWeighIn, type WeighIn } from '@/nutrition/sync/weighIns';

import type { NutritionProgress, ProgressExerciseSummary, RunningProgress, WeightProgress } from '../progressRecords';
import { useCoachingStore } from '../store';
import { withWeighIn } from './weighIns';

interface Progress {
  exercises: readonly ProgressExerciseSummary[];
  weight: WeightProgress;
  running: RunningProgress;
  nutrition: NutritionProgress;
}
type Part = keyof Progress;

/** What is missing is on its way; null was asked for in vain. */
export type KnownProgress = { readonly [Name in Part]?: Progress[Name] | null };

interface ProgressState {
  /** By client, and the viewer's own under "". */
  people: Readonly<Record<string, KnownProgress>>;
}

/** Of a client, or else of the viewer. They never reject. */
interface ProgressActions {
  load(clientId?: number): Promise<void>;
  loadPart(part: Part, clientId?: number): Promise<void>;
}

/**
 * The coaching store's method for each part. The keys serve as the list of parts and as the last
 * piece of each path, so renaming one changes what is requested.
 */
const asking = {
  exercises: 'loadProgressExercises',
  weight: 'loadWeightProgress',
  running: 'loadRunningProgress',
  nutrition: 'loadNutritionProgress',
} as const;
const parts = Object.keys(asking) as Part[];

const keyOf = (clientId?: number): string => String(clientId ?? '');

/**
 * One shared object, so that the selector returns the same reference each time for somebody
 * unknown and doesn't cause renders.
 */
const nothing: KnownProgress = {};

export const progressOf =
  (clientId?: number) =>
  ({ people }: ProgressState): KnownProgress =>
    people[keyOf(clientId)] ?? nothing;

/**
 * Puts a weigh-in into the viewer's own weights and nobody else's.
 */
function withOwnWeighIn(state: ProgressState, weighIn: WeightProgress['entries'][number]): ProgressState {
  const own = progressOf()(state);
  // While the weights are still on their way there is nothing to add to, and a list of just this
  // one would pass for the whole history. After a failed load, null, such a list is made all the
  // same.
  if (own.weight === undefined) return state;
  return { people: { ...state.people, [keyOf()]: { ...own, weight: withWeighIn(own.weight, weighIn) } } };
}

/**
 * How a queued weigh-in alters the state: pending at first, then replaced by the entry that came
 * back for it. Both are matched by their day, so the second takes the place of the first.
 */
const weighInLayer = alsoChanges<ProgressState, WeighIn, WeightEntry>(queueWeighIn, {
  change: (state, weighIn) => withOwnWeighIn(state, { ...weighIn, isPending: true }),
  reconcile: (state, { date, weight_kg: weightKg }) => withOwnWeighIn(state, { date, weightKg }),
});

/** How somebody gets on with lifting, running and their weight. The device keeps what it showed last. */
export const useProgressStore = createAccountStore<ProgressState, ProgressActions>({ people: {} }, (access) => {
  const { set, isCurrent } = access;
  const copy = createEditedCopy<ProgressState>({ people: {} }, set, { isCurrent, actions: [weighInLayer] });

  const loadPart = async (part: Part, clientId?: number) => {
    // Replaces one part of one person and copies the rest, since the state is never changed in
    // place.
    const put = (state: ProgressState, value: unknown): ProgressState => {
      const known = { ...progressOf(clientId)(state), [part]: value };
      return { people: { ...state.people, [keyOf(clientId)]: known } };
    };
    // True for null as well as undefined, as both mean that there is nothing to show.
    const isUnknown = (state: ProgressState) => !progressOf(clientId)(state)[part];

    // Turns the null of an earlier failure back into undefined, so that a retry shows as loading.
    // A part that is known stays visible meanwhile.
    copy.update((saved) => (isUnknown(saved) ? put(saved, undefined) : saved));
    copy.show();
    const ask = (): Promise<unknown> => useCoachingStore.getState()[asking[part]](clientId);
    try {
      const { error } = await copy.load(
        { path: `/api/coaching/progress/${part}/`, params: { client_id: clientId }, subject: part, ask },
        put,
      );
      // A failure handed back takes the same way as a thrown one, so both are logged.
      if (error) throw error;
    } catch (error) {
      logFailure(`Failed to load the progress in ${part}`, error);
    }
    // Only a part that still has no value becomes null; older data outlives a failed reload.
    copy.update((saved) => (isUnknown(saved) ? put(saved, null) : saved));
    copy.show();
  };

  const stop = onActionDone(({ kind }) => {
    // The listener removes itself at the first action done after the account has changed.
    if (!isCurrent()) return stop();
    // The trend is the server's to tell.
    if (kind === queueWeighIn.kind && access.get().people[keyOf()]) void loadPart('weight');
  });

  return {
    loadPart,
    async load(clientId) {
      // Side by side, so a slow or failing part doesn't hold up the others.
      await Promise.all(parts.map((part) => loadPart(part, clientId)));
    },
  };
});
