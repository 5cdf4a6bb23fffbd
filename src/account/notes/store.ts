import { createAccountStore } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { secureRandomUuid } from '@/core/installation';
import { logFailure } from '@/core/logFailure';

import { NOTES_PATH, queueNote, queueNoteDelete, type Notes, type NoteTarget } from './actions';
import { notesFromAnswer, type Note, type NoteWords } from './records';

interface NotesState {
  /** The latest change first. Null until there is an answer, if only as the device keeps it. */
  notes: Notes;
  /** There is no answer, nor is one on its way. */
  hasFailed: boolean;
}

interface NotesActions {
  /** Never rejects. */
  loadNotes(): Promise<void>;
  /**
   * Makes a draft a note, or changes a note, now or when the server can be reached. `before` is how that was when somebody
   * began to type.
   */
  saveNote(note: Note, before?: NoteWords): Promise<void>;
  deleteNote(note: Note): Promise<void>;
}

/** What waits of a note, oldest first: the next change of it takes its place. */
const waitingOf = ({ id }: Note) =>
  [...queueNote.refused(), ...queueNote.waiting()].filter(({ payload }) => payload.clientId === id);

function targetOf(note: Note): NoteTarget {
  const waiting = waitingOf(note);
  const words = waiting.flatMap(({ payload }) => [payload.words, ...(payload.tried?.words ?? [])]);
  const since = waiting.map(({ payload, createdAt }) => payload.tried?.since ?? createdAt);
  return { clientId: note.id, ...(words.length > 0 && { tried: { words, since: Math.min(...since) } }) };
}

export const useNotesStore = createAccountStore<NotesState, NotesActions>(
  { notes: null, hasFailed: false },
  ({ set, isCurrent }) => {
    const actions = [queueNote, queueNoteDelete];
    const copy = createEditedCopy<Notes>(null, (notes) => set({ notes }), { isCurrent, actions });

    return {
      async loadNotes() {
        set({ hasFailed: false });
        try {
          const { fetched, servedCache, error } = await copy.load(
            { path: NOTES_PATH, ttlMs: CACHE_TTL.long },
            (_, answer) => notesFromAnswer(answer),
          );
          set({ hasFailed: !fetched && !servedCache });
          if (error) logFailure('Failed to load notes', error);
        } catch (error) {
          set({ hasFailed: true });
          logFailure('Failed to load notes', error);
        }
      },

      async saveNote(note, before) {
        const { title, content, color } = note;
        const [first] = waitingOf(note);
        await queueNote({
          ...targetOf(note),
          key: first?.payload.key ?? secureRandomUuid(),
          words: { title: title.trim(), content, color },
          before: first ? first.payload.before : before,
        });
      },

      deleteNote: async (note) => void (await queueNoteDelete(targetOf(note))),
    };
  },
);
