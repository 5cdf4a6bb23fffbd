/*
 * Checks that overlapping renames of one exercise show at once, go out one after another and end
 * with what the server confirmed. `load` fills the store from a fake server, and `rename` starts a
 * change whose answer the test holds back, so each test decides when and how a request ends.
 */
import { clearViewerCaches } from '@/core/session/viewerCaches';
import { server } from '@/native/http/fake';
import { json, settle } from '@/testing/answers';

import { useExerciseStore } from './store';
import { changeExercise } from './changeExercise';

jest.mock('@/core/cache/jsonCache', () => ({
  ...jest.requireActual('@/core/cache/jsonCache'),
  clearJsonCache: async () => {},
}));

const shown = () => useExerciseStore.getState().myExercises.map(({ name }) => name);

/** Renames the exercise as it shows. The function it gives answers the request. */
function rename(name: string) {
  // These do nothing until `send` has run. A test must settle first, or `accept` would wait for
  // good.
  let answer = { accept: () => {}, refuse: () => {} };
  const send = jest.fn(
    () =>
      new Promise<{ name: string }>((resolve, reject) => {
        answer = { accept: () => resolve({ name }), refuse: () => reject(new Error('Refused')) };
      }),
  );
  // Caught right away, so that a refusal counts as handled before `refuse` awaits it.
  const done = changeExercise(useExerciseStore.getState().myExercises[0]!, { name }, send).catch(() => 'refused');
  return {
    send,
    async accept() {
      answer.accept();
      await done;
    },
    async refuse() {
      answer.refuse();
      expect(await done).toBe('refused');
    },
  };
}

const load = async (name: string) => {
  server.answer = () => json([{ id: 1, name }]);
  await useExerciseStore.getState().fetchMyExercises();
};
beforeEach(() => load('first'));

it('shows quick changes at once, sends them in their order and ends with what the server has', async () => {
  const [second, third] = [rename('second'), rename('third')];
  expect(shown()).toEqual(['third']);
  await settle();
  expect(third.send).not.toHaveBeenCalled();
  await second.accept();
  expect(shown()).toEqual(['third']);
  await settle();
  await third.refuse();
  // The second name was confirmed before the third was refused, so the list falls back to that and
  // not to "first".
  expect(shown()).toEqual(['second']);
});

it('goes back to the beginning when every change is refused', async () => {
  const [second, third] = [rename('second'), rename('third')];
  await settle();
  await second.refuse();
  await settle();
  await third.refuse();
  expect(shown()).toEqual(['first']);
});

it("undoes nothing in the next viewer's lists", async () => {
  const second = rename('second');
  await settle();
  clearViewerCaches();
  await load('theirs');
  // The earlier viewer's request is answered only now, when the list already belongs to somebody
  // else.
  await second.refuse();
  expect(shown()).toEqual(['theirs']);
});
