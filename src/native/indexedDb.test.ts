import { answerOf } from './indexedDb';

type Answer = { onsuccess?(): void; result?: string };

it('waits once for a browser that never answers, and again as soon as it does', async () => {
  jest.useFakeTimers();
  const ask = () => {
    const request: Answer = {};
    const answer = answerOf(request as unknown as IDBRequest<string>).catch((error: Error) => error.message);
    return { request, answer };
  };
  const [first, second] = [ask(), ask()];
  await jest.advanceTimersByTimeAsync(4_000);
  expect(await first.answer).toMatch('does not answer');
  await second.answer;
  const third = ask();
  await jest.advanceTimersByTimeAsync(100);
  expect(await third.answer).toMatch('does not answer');

  Object.assign(third.request, { result: 'late' }).onsuccess!();
  const next = ask();
  await jest.advanceTimersByTimeAsync(3_000);
  Object.assign(next.request, { result: 'found' }).onsuccess!();
  expect(await next.answer).toBe('found');
  jest.useRealTimers();
});
