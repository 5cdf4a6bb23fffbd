import { read } from '@/core/api/fields';
import { secureRandomUuid } from '@/core/installation';
import { extractResults } from '@/core/api/paging';
import { noteColor } from '@/shell/theme';

export interface Note {
  id: string;
  title: string;
  content: string;
  color: string;
  updatedAt: string;
  /** The server doesn't know yet what it says. */
  isWaiting?: boolean;
}

/** Where a stored note names no colour. */
const FIRST_COLOR = noteColor[0];

export function noteFromAnswer(answer: unknown): Note {
  const { text } = read(answer);
  return {
    id: text('id'),
    title: text('title'),
    content: text('content'),
    color: text('color') || FIRST_COLOR,
    updatedAt: text('updatedAt'),
  };
}

export const notesFromAnswer = (answer: unknown): Note[] => extractResults(answer).map(noteFromAnswer);

const DRAFT = 'draft:';

/** Until the server has it, a note goes by an id of its own. */
export const isDraft = ({ id }: Pick<Note, 'id'>): boolean => id.startsWith(DRAFT);

/** Nobody has closed its editor yet. */
export const isNew = (note: Note): boolean => isDraft(note) && !note.isWaiting;

/** `name` tells it from others. */
export const newDraft = (name: string = secureRandomUuid()): Note => ({
  id: DRAFT + name,
  title: '',
  content: '',
  color: noteColor[Math.floor(Math.random() * noteColor.length)] ?? FIRST_COLOR,
  updatedAt: new Date().toISOString(),
});

/** Whether closing the editor leaves something to save. */
export const isWorthSaving = (opened: Note, edited: Note): boolean =>
  isNew(opened)
    ? edited.title.trim() !== '' || edited.content.trim() !== ''
    : edited.title !== opened.title || edited.content !== opened.content;

export type NoteWords = Pick<Note, 'title' | 'content'>;

/** What somebody has written of a note, and not saved. `before` is how it was when they began. */
export type NoteEdits = Partial<Pick<Note, 'title' | 'content' | 'color'> & { before: NoteWords }>;

/** Lays what was written here over what another device has saved since. Null where both have changed the text. */
export function withLatest<Words extends NoteWords>(words: Words, before: NoteWords, latest: NoteWords): Words | null {
  const title = words.title === before.title.trim() ? latest.title : words.title;
  if (words.content === before.content) return { ...words, title, content: latest.content };
  return [before.content, words.content].includes(latest.content) ? { ...words, title } : null;
}

/** The notes as they are about to be: those that the server doesn't know, or no longer has, come first. */
export function withEdits(notes: readonly Note[] | null, edits: Readonly<Record<string, NoteEdits>>): Note[] {
  const isMissing = (note: Note) => notes?.every(({ id }) => id !== note.id) ?? isDraft(note);
  const drafts = Object.entries(edits)
    .map(([id, edited]) => ({ id, title: '', content: '', color: FIRST_COLOR, updatedAt: '', ...edited }))
    .filter((note) => isMissing(note) && (note.title.trim() !== '' || note.content.trim() !== ''));
  return [...drafts, ...(notes ?? []).map((note) => ({ ...note, ...edits[note.id] }))];
}
