/*
 * Renames an exercise while the server refuses, and checks that the old name comes back everywhere
 * and that a dialog gives the server's reason.
 */
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json } from '@/testing/answers';

import { normalizeExercise } from './records';
import { useExerciseStore } from './store';
import { renameExercise } from './exerciseActions';

jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));

const row = normalizeExercise({ id: 1, name: 'Row' });

beforeEach(() => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  resetInMemoryAccountState();
});

it('says so when a new name can’t be saved', async () => {
  server.answer = () => json([{ id: 1, name: 'Row' }]);
  await useExerciseStore.getState().fetchMyExercises();
  const names: unknown[] = [];
  // Set only after the list has loaded, so that the refusal meets the rename alone.
  server.answer = () => ({ status: 400, body: '{"detail":"You have this one already."}' });
  await renameExercise(row, 'Cable Row', ({ name }) => names.push(name));
  // The callback hears of the new name first, and after the refusal of the one to go back to.
  expect(names).toEqual(['Cable Row', 'Row']);
  expect(useExerciseStore.getState().myExercises).toEqual([row]);
  expect(useDialogStore.getState().config).toMatchObject({
    title: '“Cable Row” could not be saved',
    message: 'You have this one already.',
  });
});
