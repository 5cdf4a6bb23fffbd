import { stopOthers } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import { deleteAt, isGone } from '@/core/api/deleteAt';
import { findMade, saysAll, type Recognise } from '@/core/api/findMade';
import { defineAction } from '@/core/queue/defineAction';
import { madeId } from '@/core/queue/madeIds';
import type { OutboxEntry } from '@/core/queue/records';

import { isDraft, type Note, noteFromAnswer, notesFromAnswer, type NoteWords, withLatest } from './records';

export const NOTES_PATH = '/api/notes/';
const notePath = (id: string) => `${NOTES_PATH}${encodeURIComponent(id)}/`;

export type Notes = readonly Note[] | null;
type SavedWords = Pick<Note, 'title' | 'content' | 'color'>;

export interface NoteTarget {
  /** The server's id, or the draft's own. */
  clientId: string;
  /** What was to be saved before, and may have arrived, though nobody heard so. */
  tried?: { words: readonly SavedWords[]; since: number };
}

export interface NoteSave extends NoteTarget {
  /** By it a server recognises a note that it has made already. */
  key: string;
  words: SavedWords;
  /** How the server had the note when somebody began to type: what another device has written since stays. */
  before?: NoteWords;
}

const without = (notes: Notes, ...ids: (string | undefined)[]) => (notes ?? []).filter(({ id }) => !ids.includes(id));

/** The server's id of a note; undefined for a draft that isn't known to have arrived. */
const knownId = (clientId: string) => (isDraft({ id: clientId }) ? madeId(clientId) : clientId);

/** The same, with a look at the server's notes for a draft whose answer was lost. */
async function findId({ clientId, tried }: NoteTarget): Promise<string | undefined> {
  const known = knownId(clientId);
  if (known || !tried) return known;
  const isIt = (note: Parameters<Recognise>[0]) => tried.words.some((words) => saysAll(words)(note));
  const made = await findMade(tried.since, { path: NOTES_PATH, isIt });
  return made && noteFromAnswer(made.data).id;
}

const rewrite = async (id: string, words: SavedWords): Promise<Note> =>
  noteFromAnswer((await client.patch(notePath(id), words)).data);

/** Undefined where another device has deleted the note, or has changed its text as well: then this one becomes its own. */
async function change(id: string, { words, before, tried }: NoteSave): Promise<Note | undefined> {
  try {
    if (!before) return await rewrite(id, words);
    const latest = notesFromAnswer((await client.get(NOTES_PATH)).data).find((note) => note.id === id);
    const isFromHere = tried?.words.some(({ content }) => content === latest?.content);
    const wanted = isFromHere ? words : latest && withLatest(words, before, latest);
    return wanted ? await rewrite(id, wanted) : undefined;
  } catch (error) {
    if (isGone(error)) return undefined;
    throw error;
  }
}

async function create(words: SavedWords, idempotencyKey: string): Promise<Note> {
  const made = noteFromAnswer((await client.post(NOTES_PATH, words, { idempotencyKey })).data);
  // A server that knows the draft answers with what it has made of the first words.
  const isLatest = made.title === words.title && made.content === words.content;
  return isLatest ? made : rewrite(made.id, words);
}

const sameNote = {
  strategy: 'replace',
  dedupeKey: ({ clientId }: NoteTarget) => `note:${clientId}`,
  keepsRefused: true,
} as const;

const withWaiting = (notes: Notes, { clientId, words }: NoteSave, { createdAt }: OutboxEntry): Notes => [
  { id: clientId, ...words, updatedAt: new Date(createdAt).toISOString(), isWaiting: true },
  ...without(notes, clientId, knownId(clientId)),
];

const withSaved = (notes: Notes, saved: Note, clientId: string): Notes => [
  saved,
  ...without(notes, saved.id, clientId),
];

export const queueNote = defineAction<NoteSave, Notes, Note>('note.save', {
  ...sameNote,
  change: withWaiting,
  refused: withWaiting,
  reconcile: (notes, saved, { clientId }) => withSaved(notes, saved, clientId),
  async find(note, since) {
    const { clientId, words, tried = { words: [], since } } = note;
    if (!isDraft({ id: clientId })) return undefined;
    const id = await findId({ clientId, tried: { ...tried, words: [words, ...tried.words] } });
    return id ? change(id, note) : undefined;
  },
  async send(note, isCurrent) {
    const id = await findId(note);
    stopOthers(isCurrent);
    const changed = id && (await change(id, note));
    stopOthers(isCurrent);
    return changed || create(note.words, note.key);
  },
});

/** It answers with the id of the note that is gone. */
export const queueNoteDelete = defineAction<NoteTarget, Notes, string | undefined>('note.delete', {
  ...sameNote,
  change: (notes, { clientId }) => notes && without(notes, clientId, knownId(clientId)),
  reconcile: (notes, id, { clientId }) => notes && without(notes, clientId, id),
  async send(note, isCurrent) {
    const id = await findId(note);
    stopOthers(isCurrent);
    if (id) await deleteAt(notePath(id));
    return id;
  },
});
