import { answerOf } from './indexedDb';

type Answer = { onsuccess?(): void; result?: string; onupgradeneeded?: null };

it('waits once for a browser that never answers, and again as soon as it does', async () => {
  jest.useFakeTimers();
  const ask = (isOpening = true) => {
    const request: Answer = isOpening ? { onupgradeneeded: null } : {};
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
  const next = ask(false);
  await jest.advanceTimersByTimeAsync(3_000);
  Object.assign(next.request, { result: 'found' }).onsuccess!();
  expect(await next.answer).toBe('found');

  const slow = ask(false);
  await jest.advanceTimersByTimeAsync(60_000);
  Object.assign(slow.request, { result: 'after a sleep' }).onsuccess!();
  expect(await slow.answer).toBe('after a sleep');
  jest.useRealTimers();
});
