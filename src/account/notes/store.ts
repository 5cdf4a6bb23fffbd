import { createAccountStore } from '@/core/accountStore';
import { cacheKeyForRequest, CACHE_TTL, deleteJsonCache } from '@/core/cache/jsonCache';
import { client, stopOthers } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { deleteAt, isGone } from '@/core/api/deleteAt';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { findMade, saysAll } from '@/core/api/findMade';
import { persist } from '@/core/api/persist';
import { logFailure } from '@/core/logFailure';

import { isDraft, type Note, noteFromAnswer, notesFromAnswer, type NoteWords, withLatest } from './records';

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
  /**
   * Makes a draft a note, once however often it is tried, or changes a note. `before` is how that was when somebody began
   * to type: what another device has written since stays.
   */
  saveNote(note: Note, before?: NoteWords): Promise<void>;
  deleteNote(note: Note): Promise<void>;
}

export const useNotesStore = createAccountStore<NotesState, NotesActions>(
  { notes: null, hasFailed: false },
  ({ set, isCurrent }) => {
    const copy = createEditedCopy<Note[] | null>(null, (notes) => set({ notes }));
    const once = createOnce(PATH);
    /** The ids of drafts that have become notes, although their editor may not know it. */
    const madeFrom = new Map<string, string>();

    /** What was sent and had no answer yet, or never got one. */
    const tried = new Map<string, NoteWords[]>();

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
      const sent = [...(tried.get(id) ?? []), words];
      tried.set(id, sent);
      if (!known) {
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
      return noteFromAnswer((await persist(() => client.patch(notePath(known), words, PATIENCE))).data);
    };

    const requestLatest = async (id: string): Promise<Note | undefined> =>
      notesFromAnswer((await client.get(PATH, PATIENCE)).data).find((note) => note.id === id);

    /** What was written of a note that another device has deleted or rewritten meanwhile becomes one of its own. */
    const sendOrMakeAnew = async (id: string, words: Parameters<typeof send>[1], before?: NoteWords) => {
      try {
        const latest = before && (await requestLatest(id));
        const isOwn = tried.get(id)?.some(({ content }) => content === latest?.content);
        const wanted = latest && !isOwn ? withLatest(words, before, latest) : words;
        if (wanted) return await send(id, wanted, false);
      } catch (error) {
        if (!isGone(error)) throw error;
      }
      stopOthers(isCurrent);
      madeFrom.delete(id);
      return send(id, words, true);
    };

    return {
      loadNotes,

      saveNote: (note, before) =>
        edit(
          () => {
            const words = { title: note.title.trim(), content: note.content, color: note.color };
            return isDraft(note) ? send(note.id, words, true) : sendOrMakeAnew(note.id, words, before);
          },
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
