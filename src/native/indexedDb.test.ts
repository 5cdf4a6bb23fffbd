import { answerOf } from './indexedDb';

type Answer = { onsuccess?(): void; result?: string };

function ask() {
  const request: Answer = {};
  const answer = answerOf(request as unknown as IDBRequest<string>).catch((error: Error) => error.message);
  return { answer, find: () => Object.assign(request, { result: 'found' }).onsuccess!() };
}

it('waits long only once for a browser that finds nothing, or only some things, and again after a late answer', async () => {
  jest.useFakeTimers();
  const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
  const missing = ask();
  await pass(3_900);
  ask().find();
  await pass(100);
  expect(await missing.answer).toMatch('does not answer');
  ask().find();
  const alsoMissing = ask();
  await pass(300);
  expect(await alsoMissing.answer).toMatch('does not answer');

  missing.find();
  const slow = ask();
  await pass(3_900);
  slow.find();
  expect(await slow.answer).toBe('found');
  jest.useRealTimers();
});

it('does not count the time in which the page was frozen', async () => {
  jest.useFakeTimers();
  const { answer, find } = ask();
  // Whatever is due by then is heard at once, and the timers come late.
  jest.setSystemTime(Date.now() + 60_000);
  await jest.advanceTimersByTimeAsync(500);
  find();
  expect(await answer).toBe('found');
  jest.useRealTimers();
});
