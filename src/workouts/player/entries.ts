import type { EntryExercise, EntryValues, MetricField, PlayerExerciseEntry } from './records';

// How the player's list changes. Entries are found by their keys and exercises by their ids: after a wait the list may
// have become another one.

type Entries = readonly PlayerExerciseEntry[];

/** What the viewer changes counts as unsaved until the server has it. */
export const withValues = (entries: Entries, key: string, values: Partial<EntryValues>): PlayerExerciseEntry[] =>
  entries.map((entry) =>
    entry.key === key ? { ...entry, ...values, unsaved: { ...entry.unsaved, ...values } } : entry,
  );

/** A value of the workout that is saved on another way than the list. An unsaved one must not bring the old back. */
export const withValue = (entries: Entries, key: string, field: MetricField, value: string): PlayerExerciseEntry[] =>
  entries.map((entry) => {
    if (entry.key !== key) return entry;
    const unsaved = entry.unsaved?.[field] === undefined ? entry.unsaved : { ...entry.unsaved, [field]: value };
    return { ...entry, [field]: value, unsaved };
  });

/** What is known of an exercise, wherever it stands in the workout. */
export const withExerciseFields = (
  entries: Entries,
  exerciseId: string,
  fields: EntryExercise,
): PlayerExerciseEntry[] =>
  entries.map((entry) =>
    entry.exerciseId === exerciseId ? { ...entry, exercise: { ...entry.exercise, ...fields } } : entry,
  );

export const withDraftTitle = (entries: Entries, key: string, title: string): PlayerExerciseEntry[] =>
  entries.map((entry) =>
    entry.key === key && entry.isDraft
      ? { ...entry, draftTitle: title, exercise: { ...entry.exercise, name: title } }
      : entry,
  );

/** The draft becomes an exercise of the workout, which the server has yet to hear of. It keeps its values. */
export const withExerciseForDraft = (
  entries: Entries,
  key: string,
  exercise: EntryExercise & { id: string | number },
): PlayerExerciseEntry[] =>
  entries.map((entry) =>
    entry.key === key && entry.isDraft
      ? {
          ...entry,
          isDraft: false,
          draftTitle: undefined,
          exerciseId: String(exercise.id),
          exercise: { ...entry.exercise, ...exercise },
          unsaved: entry.unsaved ?? {},
        }
      : entry,
  );

/** Without the draft for which an exercise was picked. That has the values that were typed for the draft. */
export function withPickedForDraft(
  entries: PlayerExerciseEntry[],
  { key, exerciseId }: { key: string; exerciseId?: string },
): PlayerExerciseEntry[] {
  const draft = entries.find((entry) => entry.key === key && entry.isDraft);
  const picked = entries.findLast((entry) => !entry.isDraft && entry.exerciseId === exerciseId);
  if (!draft || !picked) return entries;
  const others = entries.filter((entry) => entry !== draft);
  return draft.unsaved ? withValues(others, picked.key, draft.unsaved) : others;
}

/** An exercise that the viewer has added and the server doesn't know in this workout. */
const isUnsavedAddition = ({ workoutExerciseId, isDraft, unsaved }: PlayerExerciseEntry): boolean =>
  !workoutExerciseId && !isDraft && unsaved !== undefined;

/** A draft that holds something. */
export const isStartedDraft = ({ isDraft, draftTitle, unsaved }: PlayerExerciseEntry): boolean =>
  Boolean(isDraft && (draftTitle?.trim() || unsaved));

/** For the time without reception. What is unsaved waits in the queue, and drafts are kept by themselves. */
export const pictureOf = (entries: Entries): PlayerExerciseEntry[] =>
  entries.filter(({ isDraft }) => !isDraft).map((entry) => ({ ...entry, unsaved: undefined }));

export const hasUnsaved = (entries: Entries): boolean =>
  entries.some((entry) => !entry.isDraft && entry.unsaved !== undefined);

/** Whether another list means the same place of the workout. */
const isSamePlace =
  (entry: PlayerExerciseEntry) =>
  ({ workoutExerciseId: id, key }: PlayerExerciseEntry): boolean =>
    id ? id === entry.workoutExerciseId : key === entry.key;

/**
 * Finds what `known` has for each loaded entry, and what is left of it. Those of the same place come first: the same
 * exercise may have been added once more.
 */
function pair(known: Entries, loaded: Entries) {
  const left = new Set(known);
  const take = (isTheSame: (entry: PlayerExerciseEntry) => boolean) => {
    const found = [...left].find(isTheSame);
    if (found) left.delete(found);
    return found;
  };
  const places = loaded.map((entry) => take(isSamePlace(entry)));
  const partners = loaded.map(
    (entry, index) =>
      places[index] ??
      // One that was added here has got its place on the server meanwhile.
      take((other) => !other.workoutExerciseId && !other.isDraft && other.exerciseId === entry.exerciseId),
  );
  return { partners, left: [...left] };
}

/**
 * The list as it was loaded, with everything laid over it that `changed` has and the server doesn't: values, added
 * exercises and drafts.
 */
export function withLoaded(changed: Entries, loaded: Entries): PlayerExerciseEntry[] {
  const { partners, left } = pair(changed, loaded);
  const entries = loaded.map((entry, index) => {
    const { key = entry.key, unsaved } = partners[index] ?? {};
    return unsaved ? { ...entry, ...unsaved, key, unsaved: { ...entry.unsaved, ...unsaved } } : { ...entry, key };
  });
  return [...entries, ...left.filter((entry) => entry.isDraft || isUnsavedAddition(entry))];
}

/** After a save: what was sent is saved, unless it has been changed again since. New exercises have got their ids. */
export const withoutSaved = (entries: Entries, sent: Entries): PlayerExerciseEntry[] =>
  entries.map((entry) => {
    const { exerciseId, unsaved: saved } = sent.find(isSamePlace(entry)) ?? {};
    if (!entry.unsaved || !exerciseId || !saved) return entry;
    const unsaved = Object.entries(entry.unsaved).filter(([name, value]) => saved[name as keyof EntryValues] !== value);
    return { ...entry, exerciseId, unsaved: unsaved.length > 0 ? Object.fromEntries(unsaved) : undefined };
  });
