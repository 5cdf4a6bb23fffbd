/*
 * Checks `createOnce` with `send` and `find` functions made up here, so no request goes out. What
 * tells the cases apart is how often `send` runs, with which key, and whether `find` has a say. A
 * second `createOnce` with the same place stands for the app opened again: only what the device
 * keeps passes from one to the other.
 */
import { settle } from '@/testing/answers';

import { ApiRequestError } from './apiRequest';
import { createOnce } from './createOnce';

it('names a create by the same key until it has succeeded', async () => {
  const once = createOnce();
  const keys: string[] = [];
  const send = (isLost: boolean) => async (options: { idempotencyKey: string }) => {
    keys.push(options.idempotencyKey);
    if (isLost) throw new Error('lost');
    return 'made';
  };
  await expect(once({ title: 'a' }, send(true))).rejects.toThrow('lost');
  expect(await Promise.all([once({ title: 'a' }, send(false)), once({ title: 'a' }, send(false))])).toEqual([
    'made',
    'made',
  ]);
  await once({ title: 'b' }, send(false));
  await once({ title: 'a' }, send(false));
  // The lost try and the two joined calls share one key; 'b' and the later 'a' each get a new one:
  // four sends, three keys.
  expect(keys).toHaveLength(4);
  expect(keys[1]).toBe(keys[0]);
  expect(new Set(keys).size).toBe(3);
});

it('finds what was being made when the app was closed, and makes the same once more afterwards', async () => {
  const things: string[] = [];
  const find = () => Promise.resolve(things[0]);
  const make = (answer: Promise<string>) => () => {
    things.push(`thing ${things.length + 1}`);
    return answer;
  };
  void createOnce('/api/things/')({ title: 'a' }, make(new Promise(() => {})), find);
  // Lets the first run store its try; with nothing to recall, the second would make 'thing 2' at
  // once.
  await settle();

  const once = createOnce('/api/things/');
  expect(await once({ title: 'a' }, make(Promise.resolve('new')), find)).toBe('thing 1');
  // Success has dropped the kept try, so `find` isn't asked, though it would still give 'thing 1'.
  expect(await once({ title: 'a' }, make(Promise.resolve('new')), find)).toBe('new');
  expect(things).toHaveLength(2);
});

it.each([
  ['was refused', new ApiRequestError('Refused', { status: 400, data: null }), 0],
  ['had no answer days ago', new ApiRequestError('No answer'), 48 * 3_600_000],
])('takes nothing that was made elsewhere for what %s', async (_, failure, laterMs) => {
  const refuse = () => Promise.reject(failure);
  // The delay is part of the content, so the two rows don't share a kept try.
  const content = { name: `Squat ${laterMs}` };
  await expect(createOnce('/api/exercises/')(content, refuse)).rejects.toBe(failure);
  await settle();
  const now = Date.now();
  jest.spyOn(Date, 'now').mockReturnValue(now + laterMs);
  const again = createOnce('/api/exercises/')(
    content,
    () => Promise.resolve('new'),
    () => Promise.resolve('made on another phone'),
  );
  expect(await again).toBe('new');
});
