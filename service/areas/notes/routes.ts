/*
 * Serves the viewer's own notes over HTTP: listing, creating, changing and deleting. The two
 * handlers that take an id go through `ownNote`, so somebody else's note looks just like one that
 * does not exist. Bodies pass through `readNote` before anything is written, and `noteRecord`
 * takes the owner's id out of what is sent back.
 */
import type { Area } from '../../area';
import { now } from '../../clock';
import { changes, text } from '../../input';
import type { Person } from '../people/records';
import { Refusal } from '../../refusal';
import { seedNotes } from './demo';
import { notes, notesOf, type Note } from './records';

type ById = { Params: { id: string } };

const readNote = changes({
  title: text({ max: 1000 }),
  content: text({ max: 100_000 }),
  color: text({ max: 30 }),
});

const noteRecord = ({ personId, ...note }: Readonly<Note>) => note;

export const area: Area = {
  after: ['people'],
  demo: ({ data }) => seedNotes(data),

  routes(app, { data }) {
    const table = data.table(notes);
    const ownNote = ({ id: personId }: Person, id: string) => {
      const note = table.get(id);
      return note?.personId === personId ? note : undefined;
    };

    app.get('/api/notes/', ({ viewer }) => notesOf(data, viewer.id).map(noteRecord));

    app.post('/api/notes/', ({ body, viewer }, reply) => {
      const [note, createdAt] = [readNote(body), now()];
      const empty = { title: '', content: '', color: '' };
      reply.code(201);
      // The order of the spreads matters: texts that were sent win over the empty ones, and
      // `personId` comes after both, so a body can't choose the owner.
      return noteRecord(table.insert({ ...empty, ...note, personId: viewer.id, createdAt, updatedAt: createdAt }));
    });

    app.patch<ById>('/api/notes/:id/', ({ body, params, viewer }) => {
      const note = ownNote(viewer, params.id);
      if (!note) throw new Refusal(404, 'This note does not exist any more.');
      return noteRecord(table.update(note.id, { ...readNote(body), updatedAt: now() }));
    });

    app.delete<ById>('/api/notes/:id/', ({ params, viewer }, reply) => {
      const note = ownNote(viewer, params.id);
      // A note that is gone already, or is somebody else's, is answered with 204 as well, so
      // deleting twice is no error.
      if (note) table.remove(note.id);
      reply.code(204).send();
    });
  },
};
