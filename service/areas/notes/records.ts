/*
 * Keeps the notes and lists one person's by their last change; among equal times the stable sort
 * leaves the one later in the table first.
 */
import type { Data } from '../../data';
import { defineTable } from '../../table';

export interface Note {
  id: string;
  personId: number;
  title: string;
  content: string;
  color: string;
  createdAt: string;
  updatedAt: string;
}

export const notes = defineTable<Note>('notes', String);

/** The latest change first. */
export const notesOf = (data: Data, personId: number): Readonly<Note>[] =>
  data
    .table(notes)
    .filter((note) => note.personId === personId)
    .reverse()
    .sort((a, b) => b.updatedAt.localeCompare(a.updatedAt));
