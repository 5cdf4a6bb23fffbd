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
  await jest.advanceTimersByTimeAsync(300);
  expect(await third.answer).toMatch('does not answer');

  Object.assign(third.request, { result: 'late' }).onsuccess!();
  const next = ask(false);
  await jest.advanceTimersByTimeAsync(3_000);
  Object.assign(next.request, { result: 'found' }).onsuccess!();
  expect(await next.answer).toBe('found');

  // Now it finds some things and others not.
  const missing = ask(false);
  await jest.advanceTimersByTimeAsync(7_000);
  Object.assign(ask(false).request, { result: 'found' }).onsuccess!();
  await jest.advanceTimersByTimeAsync(1_000);
  expect(await missing.answer).toMatch('does not answer');
  Object.assign(ask(false).request, { result: 'found' }).onsuccess!();
  const alsoMissing = ask(false);
  await jest.advanceTimersByTimeAsync(300);
  expect(await alsoMissing.answer).toMatch('does not answer');
  jest.useRealTimers();
});
