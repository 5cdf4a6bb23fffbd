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
  expect(keys).toHaveLength(4);
  expect(keys[1]).toBe(keys[0]);
  expect(new Set(keys).size).toBe(3);
});
