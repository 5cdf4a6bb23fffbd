/** @jest-environment node */
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import { noAnswer } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { progressOf, useProgressStore } from './store';

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const { askAs, handle } = useService('coach');
const { load } = useProgressStore.getState();
const known = (clientId?: number) => progressOf(clientId)(useProgressStore.getState());

async function clientNamed(name: string): Promise<number> {
  const { body } = await (await askAs('coach'))('GET /api/coaching/clients/');
  return (body as { client: { id: number; username: string } }[]).find(({ client }) => client.username === name)!.client
    .id;
}

beforeEach(() => jest.spyOn(console, 'error').mockImplementation(() => {}));

test('loads anew at each visit, and shows what it knew while nobody answers', async () => {
  const emil = await clientNamed('emil');
  server.answer = noAnswer;
  await load(emil);
  expect(known(emil)).toEqual({ exercises: null, weight: null, running: null, nutrition: null });

  server.answer = handle;
  const again = load(emil);
  expect(known(emil).running).toBeUndefined();
  await again;
  const exercises = expect.arrayContaining([expect.objectContaining({ exerciseName: 'Deadlift' })]);
  expect(known(emil)).toMatchObject({ exercises, running: { plan: null } });
  expect(known()).toEqual({});

  server.answer = noAnswer;
  await load(emil);
  expect(known(emil).exercises).toEqual(exercises);
});

test('ends with the account', async () => {
  await load();
  expect(known().nutrition).toMatchObject({ shared: true });
  resetInMemoryAccountState();
  expect(known()).toEqual({});
});
