/** @jest-environment node */
import { server } from '@/native/http/fake';
import { noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { newDraft } from './records';
import { useNotesStore } from './store';

const { handle } = useService('ben');
const store = () => useNotesStore.getState();
const titles = () => store().notes?.map(({ title }) => title);

test('a note whose answer is lost is made once, and ends with the latest words', async () => {
  await store().loadNotes();
  const before = titles()!;
  const draft = { ...newDraft(), title: 'Shoes ', content: 'White' };
  server.answer = async (request) => {
    await handle(request);
    return noAnswer();
  };
  await expect(store().saveNote(draft)).rejects.toThrow();
  expect(titles()).toEqual(before);

  server.answer = handle;
  await store().saveNote({ ...draft, content: 'The white ones' });
  await settle(50);
  expect(titles()).toEqual(['Shoes', ...before]);
  expect(store().notes![0]!.content).toBe('The white ones');

  await store().deleteNote(store().notes![0]!);
  expect(titles()).toEqual(before);
});

test('says that there are none only when the server does', async () => {
  server.answer = noAnswer;
  await store().loadNotes();
  expect(store()).toMatchObject({ notes: null, hasFailed: true });
  server.answer = handle;
  await store().loadNotes();
  expect(store()).toMatchObject({ notes: expect.any(Array), hasFailed: false });
});
