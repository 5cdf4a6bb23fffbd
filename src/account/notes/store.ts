import { createAccountStore } from '@/core/accountStore';
import { cacheKeyForRequest, CACHE_TTL, deleteJsonCache } from '@/core/cache/jsonCache';
import { client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { deleteAt, isGone } from '@/core/api/deleteAt';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { findMade, saysAll } from '@/core/api/findMade';
import { logFailure } from '@/core/logFailure';

import { isDraft, type Note, noteFromAnswer, notesFromAnswer } from './records';

const PATH = '/api/notes/';
const notePath = (id: string) => `${PATH}${encodeURIComponent(id)}/`;
/** The editor waits for the answer, so a dead line has to end it. */
const PATIENCE = { timeout: 15_000 };

interface NotesState {
  /** The latest change first. Null until there is an answer, if only as the device keeps it. */
  notes: Note[] | null;
  /** There is no answer, nor is one on its way. */
  hasFailed: boolean;
}

interface NotesActions {
  /** Never rejects. */
  loadNotes(): Promise<void>;
  /** Makes a draft a note, once however often it is tried, or changes a note. */
  saveNote(note: Note): Promise<void>;
  deleteNote(note: Note): Promise<void>;
}

export const useNotesStore = createAccountStore<NotesState, NotesActions>(
  { notes: null, hasFailed: false },
  ({ set, isCurrent }) => {
    const copy = createEditedCopy<Note[] | null>(null, (notes) => set({ notes }));
    const once = createOnce();
    /** The ids of drafts that have become notes, although their editor may not know it. */
    const madeFrom = new Map<string, string>();

    /** What was sent of drafts whose answers were lost, perhaps. */
    const tried = new Map<string, object[]>();

    const loadNotes = async () => {
      set({ hasFailed: false });
      try {
        const { fetched, servedCache, error } = await copy.load({ path: PATH, ttlMs: CACHE_TTL.long }, (_, answer) =>
          notesFromAnswer(answer),
        );
        set({ hasFailed: !fetched && !servedCache });
        if (error) logFailure('Failed to load notes', error);
      } catch (error) {
        set({ hasFailed: true });
        logFailure('Failed to load notes', error);
      }
    };

    const edit = async (save: () => Promise<Note | null>, accept: (notes: Note[], note: Note | null) => Note[]) => {
      const key = cacheKeyForRequest(PATH);
      await copy.edit({
        subject: 'notes',
        change: (notes) => notes,
        save,
        accept: (notes, note) => notes && accept(notes, note),
      });
      // What the device keeps is out of date now, also if the server can't be asked again.
      if (isCurrent())
        void deleteJsonCache(key)
          .catch(() => {})
          .then(loadNotes);
    };

    /** `words` are what the server gets. */
    const send = async (id: string, words: Pick<Note, 'title' | 'content' | 'color'>, draft: boolean) => {
      let known = draft ? madeFrom.get(id) : id;
      if (!known) {
        const sent = [...(tried.get(id) ?? []), words];
        tried.set(id, sent);
        const { data } = await once(
          id,
          (options) => client.post(PATH, words, { ...options, ...PATIENCE }),
          (since) => findMade(since, { path: PATH, isIt: (note) => sent.some((one) => saysAll(one)(note)) }),
        );
        const made = noteFromAnswer(data);
        if (made.id) madeFrom.set(id, made.id);
        // An earlier try, whose answer was lost, may have arrived with other words.
        const isSame = made.title === words.title && made.content === words.content;
        if (!made.id || isSame || !isCurrent()) return made;
        known = made.id;
      }
      return noteFromAnswer((await client.patch(notePath(known), words, PATIENCE)).data);
    };

    /** What was written of a note that another device has deleted meanwhile becomes one of its own. */
    const sendOrMakeAnew = async (...[id, words, draft]: Parameters<typeof send>) => {
      try {
        return await send(id, words, draft);
      } catch (error) {
        if (!isGone(error) || !isCurrent()) throw error;
        madeFrom.delete(id);
        return send(id, words, true);
      }
    };

    return {
      loadNotes,

      saveNote: (note) =>
        edit(
          () =>
            sendOrMakeAnew(
              note.id,
              { title: note.title.trim(), content: note.content, color: note.color },
              isDraft(note),
            ),
          (notes, saved) => (saved?.id ? [saved, ...notes.filter(({ id }) => id !== saved.id)] : notes),
        ),

      deleteNote: ({ id }) =>
        edit(
          async () => {
            await deleteAt(notePath(id), PATIENCE);
            return null;
          },
          (notes) => notes.filter((note) => note.id !== id),
        ),
    };
  },
);
