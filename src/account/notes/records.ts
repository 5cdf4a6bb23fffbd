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
export const isDraft = ({ id }: Note): boolean => id.startsWith(DRAFT);

export const newDraft = (): Note => ({
  id: DRAFT + secureRandomUuid(),
  title: '',
  content: '',
  color: noteColor[Math.floor(Math.random() * noteColor.length)] ?? FIRST_COLOR,
  updatedAt: new Date().toISOString(),
});

/** Whether closing the editor leaves something to save. */
export const isWorthSaving = (opened: Note, edited: Note): boolean =>
  isDraft(opened)
    ? edited.title.trim() !== '' || edited.content.trim() !== ''
    : edited.title !== opened.title || edited.content !== opened.content;
