/*
 * Defines the table of notes from coaches to clients and lists for the viewer those addressed to
 * them, newest first. A note stays in the list when its coach is no longer found among the people;
 * the username is then empty.
 */
import type { Area } from '../../area';
import { newestFirst } from '../../clock';
import { people } from '../people/records';
import { defineTable } from '../../table';

/** What a coach wants a client to remember. */
interface TrainerNote {
  id: string;
  coachId: number;
  clientId: number;
  content: string;
  createdAt: string;
}

export const trainerNotes = defineTable<TrainerNote>('trainerNotes', String);

export const area: Area = {
  routes(app, { data }) {
    app.get('/api/coaching/my-notes/', ({ viewer }) =>
      newestFirst(data.table(trainerNotes).filter((note) => note.clientId === viewer.id)).map((note) => ({
        id: Number(note.id),
        content: note.content,
        coachUsername: data.table(people).get(note.coachId)?.username ?? '',
        createdAt: note.createdAt,
      })),
    );
  },
};
