/** @jest-environment node */
import { client } from '@/core/api/client';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { reloadOutboxForViewer, startOutboxAutoFlush, tryActionAgain, useSocialOutbox } from '@/core/queue/store';
import { server } from '@/native/http/fake';
import { noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { newDraft, withEdits } from './records';
import './startup';
import { useNotesStore } from './store';

// Stands in for the app's lifecycle: it says "active", never reports a change, and subscribe
// returns a function because callers get one to unsubscribe with.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const { handle } = useService('ben');
let stop: () => void;
beforeEach(async () => {
  stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
});
// The arrow reads `stop` when the hook runs. Passed directly, it would be read while the file
// loads, before beforeEach has set it.
afterEach(() => stop());

const store = () => useNotesStore.getState();
const titles = () => store().notes?.map(({ title }) => title);

/** Reception is back, and all that waited has arrived. */
const allSent = async () => {
  // Goes over the entries as they were at the start and waits for one before trying the next, so
  // they are sent in order.
  for (const { id } of useSocialOutbox.getState().entries) await tryActionAgain(id);
  await settle(50);
  expect(useSocialOutbox.getState().entries).toEqual([]);
};
/**
 * Asks the server itself, so that a test can tell what has arrived from what the store merely
 * shows.
 */
const onServer = async () => {
  const { data } = await client.get<{ title: string; content: string }[]>('/api/notes/');
  return data.map(({ title, content }) => `${title}: ${content}`);
};

test('a note that is written without reception shows, is made once with its latest words, and can be deleted', async () => {
  await store().loadNotes();
  const [before, kept] = [titles()!, await onServer()];
  const draft = { ...newDraft(), title: 'Shoes ', content: 'White' };
  // The request is carried out but its answer is lost: the server has the note, while the queue
  // must go on as if it might not.
  server.answer = async (request) => {
    await handle(request);
    return noAnswer();
  };
  await store().saveNote(draft);
  await settle(50);
  // The title was typed as "Shoes " and saveNote trims it. The waiting note comes first.
  expect(titles()).toEqual(['Shoes', ...before]);
  // Takes the place of the waiting save, since both have the same dedupeKey. It keeps the first
  // key and carries the words "White" in `tried`, by which the note already made can be
  // recognised.
  await store().saveNote({ ...draft, content: 'The white ones' });

  server.answer = handle;
  await allSent();
  expect(titles()).toEqual(['Shoes', ...before]);
  // One note and not two: the later words went into the note that the lost request had made.
  expect(await onServer()).toEqual(['Shoes: The white ones', ...kept]);

  // The next start has no reception either.
  server.answer = noAnswer;
  // Empties what is in memory, so without reception the note can only come from the copy on the
  // device, which startup.ts brought up to date when the save was done.
  resetInMemoryAccountState();
  await reloadOutboxForViewer();
  await store().loadNotes();
  expect(store().notes![0]).toMatchObject({ title: 'Shoes', content: 'The white ones' });
  await store().deleteNote(store().notes![0]!);
  // The note disappears at once, although its deletion still waits in the queue.
  expect(titles()).toEqual(before);
  server.answer = handle;
  await allSent();
  expect(await onServer()).toEqual(kept);
});

test('says that there are none only when the server does', async () => {
  server.answer = noAnswer;
  await store().loadNotes();
  // Null and not an empty list: only an answer may claim that there are no notes.
  expect(store()).toMatchObject({ notes: null, hasFailed: true });
  server.answer = handle;
  await store().loadNotes();
  expect(store()).toMatchObject({ notes: expect.any(Array), hasFailed: false });
});

test('what was written of a note that another phone has deleted stays, and becomes a note again', async () => {
  await store().loadNotes();
  const note = store().notes!.at(-1)!;
  // Deletes past the store and its queue, as another device would.
  await client.delete(`/api/notes/${note.id}/`);
  await store().loadNotes();
  const edits = { [note.id]: { title: note.title, content: 'Written in the train' } };
  expect(withEdits(store().notes, edits)[0]).toMatchObject({ id: note.id, ...edits[note.id] });
  // As long as nobody has answered, it may well be there.
  expect(withEdits(null, edits)).toEqual([]);

  // There is no `before`, so the save goes straight to a PATCH. The note is gone, change gives
  // undefined, and send creates a new one.
  await store().saveNote({ ...note, ...edits[note.id] });
  await allSent();
  expect(store().notes![0]).toMatchObject(edits[note.id]!);
});

// Row one: the title here equals the one before, so "Theirs" stays and "Mine" becomes the text.
// Row two: both texts differ from "Before" and from each other, so withLatest gives null and a
// second note is made. Row three: both wrote "Mine", so one note is enough.
test.each([
  ['another title', { title: 'Theirs' }, { content: 'Mine' }, ['Theirs: Mine']],
  ['another text under the same title', { content: 'Theirs' }, { content: 'Mine' }, ['Note: Mine', 'Note: Theirs']],
  ['what is written here too', { content: 'Mine' }, { content: 'Mine' }, ['Note: Mine']],
])('keeps %s of another phone that was saved while somebody typed', async (_, theirs, mine, saved) => {
  const before = { title: 'Note', content: 'Before' };
  const { data } = await client.post<{ id: string }>('/api/notes/', before);
  await store().loadNotes();
  const note = store().notes![0]!;
  // Nothing loads between this and the save, so the store still has the old words and only
  // `before` shows that the other phone changed something.
  await client.patch(`/api/notes/${data.id}/`, theirs);

  await store().saveNote({ ...note, ...mine }, before);
  await allSent();
  const written = store().notes!.filter(({ content }) => ['Mine', 'Theirs'].includes(content));
  expect(written.map(({ title, content }) => `${title}: ${content}`)).toEqual(saved);
  // The rows look for the same words, so the notes of one must not be left for the next.
  for (const one of written) await store().deleteNote(one);
  await allSent();
});
