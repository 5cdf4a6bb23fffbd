/*
 * Runs the card actions in a rendered hook against the fake server and looks at the two things a
 * viewer depends on: the address that was asked and the message that came back. `copy` does one
 * whole copy and returns the addresses of its POST requests, while `said` collects the messages.
 * Both records are emptied at the start of `copy`, so one test can call it several times.
 */
import { act, renderHook } from '@testing-library/react';

import { useProfileStore } from '@/core/profile/store';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError } from '@/native/http/types';
import { useDialogStore } from '@/shell/dialog/appAlert';

import type { Workout } from '../records';
import { useCardActions } from './useCardActions';

jest.mock('expo-router', () => ({ useRouter: () => ({}) }));

const said: string[] = [];
const list = { toggle: () => {}, finish: () => {}, say: (text: string) => void said.push(text) };
const workout: Workout = { id: '7', title: 'Legs', exercises: [] };

async function copy(ownerUsername: string | null, username: string | null) {
  said.length = 0;
  sentRequests.length = 0;
  useProfileStore.setState({ username });
  const { result } = renderHook(() => useCardActions(list));
  await act(() => result.current.actions.copy({ ...workout, ownerUsername }));
  // The mark of a running copy has to be gone after success and failure alike.
  expect(result.current.copyingId).toBeNull();
  return sentRequests.filter(({ method }) => method === 'POST').map(({ url }) => url.replace(/.*\/api/, '/api'));
}

// The owner's name is encoded for the address, and the viewer's stands in where the workout names
// no owner. An answer without a title leads to "new workout".
test.each([
  ['coach lee', 'ana', { title: 'Legs' }, '/api/users/coach%20lee/workouts/7/copy/', 'Legs'],
  [null, 'ana', {}, '/api/users/ana/workouts/7/copy/', 'new workout'],
])('a workout of %j is copied for "%s"', async (owner, viewer, body, address, title) => {
  server.answer = () => ({ status: 201, body: JSON.stringify(body) });
  expect(await copy(owner, viewer)).toEqual([address]);
  expect(said).toEqual([`Workout copied to your profile as ${title}!`]);
});

test('a copy that fails says so, also where nobody is known to have the workout', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  server.answer = () => ({ status: 500, body: '' });
  expect(await copy('ana', 'ana')).toHaveLength(1);
  expect(said).toEqual(['Failed to copy workout']);
  server.answer = () => {
    throw new NoAnswerError('network');
  };
  await copy('ana', 'ana');
  expect(said).toEqual(['Failed to copy workout. Could not reach the server. Check your connection.']);
  // With neither name there is no address to ask, so the message comes without a request.
  expect(await copy(null, null)).toEqual([]);
  expect(said).toEqual(['Failed to copy workout']);
});

test('a link needs the name of its owner', async () => {
  useProfileStore.setState({ username: null });
  const { result } = renderHook(() => useCardActions(list));
  await act(() => result.current.actions.share(workout));
  expect(useDialogStore.getState().config?.title).toBe('Cannot share: Username not found');
});
