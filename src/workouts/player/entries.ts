import {
  draftEntry,
  type EntryExercise,
  type EntryValues,
  type MetricField,
  type PlayerExerciseEntry,
} from './records';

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

export const withEmptyDrafts = (entries: Entries): PlayerExerciseEntry[] =>
  entries.map((entry) => (entry.isDraft ? { ...draftEntry(entry.order), key: entry.key } : entry));

export const hasUnsaved = (entries: Entries): boolean =>
  entries.some((entry) => !entry.isDraft && entry.unsaved !== undefined);

/** Also a draft, which waits for its title. */
export const hasUnsent = (entries: Entries): boolean => hasUnsaved(entries) || entries.some(isStartedDraft);

/**
 * Finds what `known` has for each loaded entry, and what is left of it. Those with the same id or key come first: the same
 * exercise may have been added once more.
 */
function pair(known: Entries, loaded: Entries) {
  const left = new Set(known);
  const take = (isTheSame: (entry: PlayerExerciseEntry) => boolean) => {
    const found = [...left].find(isTheSame);
    if (found) left.delete(found);
    return found;
  };
  const places = loaded.map((entry) =>
    take(({ workoutExerciseId: id, key }) => (id ? id === entry.workoutExerciseId : key === entry.key)),
  );
  const partners = loaded.map(
    (entry, index) =>
      places[index] ??
      // One that was added here has got its place on the server meanwhile.
      take((other) => !other.workoutExerciseId && !other.isDraft && other.exerciseId === entry.exerciseId),
  );
  return { partners, left: [...left] };
}

/**
 * The list as it was loaded, with everything laid over it that the server doesn't have: changed values, added exercises
 * and drafts.
 */
export function withLoaded(shown: Entries, loaded: Entries): PlayerExerciseEntry[] {
  const { partners, left } = pair(shown, loaded);
  const entries = loaded.map((entry, index) => {
    const before = partners[index];
    return before ? { ...entry, ...before.unsaved, key: before.key, unsaved: before.unsaved } : entry;
  });
  return [...entries, ...left.filter((entry) => entry.isDraft || isUnsavedAddition(entry))];
}

/** Whether the workout itself has told of them: otherwise there is only what was added here. */
const isListed = (entries: Entries): boolean => entries.some(({ workoutExerciseId }) => workoutExerciseId);

/**
 * Lays over the list what an earlier player has left. What was changed since goes before it. `isComplete` says that the
 * workout has no others: what was changed in one that is gone goes with it.
 */
export function withUnsavedOf(kept: Entries, entries: Entries, isComplete = isListed(entries)): PlayerExerciseEntry[] {
  const isWorthKeeping = (entry: PlayerExerciseEntry) => !entry.isDraft || isStartedDraft(entry);
  if (!isComplete) {
    return [...kept.filter((one) => isWorthKeeping(one) && !entries.some(({ key }) => key === one.key)), ...entries];
  }
  const { partners, left } = pair(kept, entries);
  const restored = entries.map((entry, index) => {
    const earlier = partners[index]?.unsaved;
    const unsaved = earlier && { ...earlier, ...entry.unsaved };
    return unsaved ? { ...entry, ...unsaved, unsaved } : entry;
  });
  return [...restored, ...left.filter((entry) => isStartedDraft(entry) || isUnsavedAddition(entry))];
}

/** After a save: what was sent is saved, unless it has been changed again since. */
export const withoutSaved = (entries: Entries, sent: Entries): PlayerExerciseEntry[] =>
  entries.map((entry) => {
    const saved = sent.find(({ key }) => key === entry.key)?.unsaved;
    if (!entry.unsaved || !saved) return entry;
    const unsaved = Object.entries(entry.unsaved).filter(([name, value]) => saved[name as keyof EntryValues] !== value);
    return { ...entry, unsaved: unsaved.length > 0 ? Object.fromEntries(unsaved) : undefined };
  });
