// The engine's own tests, over the phone's database.
import './engine.test';
import './engine.random.test';

import { createPhoneStep } from './phoneStep';
import type { Step } from './records';

jest.mock('./memoryStep', () => ({
  createMemoryStep: (...means: Parameters<typeof mockCreateStep>) => mockCreateStep(...means),
}));

let files = 0;
const mockCreateStep = (_: unknown, fail?: () => void): Step => {
  const step = createPhoneStep(`${++files}.db`);
  return (work) =>
    step(async (records) => {
      const result = await work(records);
      fail?.();
      return result;
    });
};
it('keeps nothing of a step that fails, and takes only what begins with the prefix', async () => {
  const step = createPhoneStep('other.db');
  const put = (...names: string[]) =>
    step(async (records) => names.forEach((name) => records.put(name, new Uint8Array([1]))));
  await put('ana|1', 'ana|2', 'anabel|1');
  const failed = step(async (records) => {
    records.delete('ana|1');
    throw new Error('changed my mind');
  });
  await expect(failed).rejects.toThrow('changed my mind');
  expect(await step((records) => records.names('ana|'))).toEqual(['ana|1', 'ana|2']);
});
