import { startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { sentRequests, server } from '@/native/http/fake';
import { settle } from '@/testing/answers';

import { completeWorkout } from './completeAction';

const waitingDays = () => useSocialOutbox.getState().entries.map(({ payload }) => (payload as { date: string }).date);

it('finishes a workout once for each day', async () => {
  jest.useFakeTimers({ now: new Date(2026, 2, 5, 23, 59), doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] });
  await completeWorkout('12');
  await completeWorkout('12');
  jest.setSystemTime(new Date(2026, 2, 6, 0, 1));
  await completeWorkout('12');
  expect(waitingDays()).toEqual(['2026-03-05', '2026-03-06']);

  server.answer = () => ({ status: 201, body: '{}' });
  jest.useRealTimers();
  const stop = startOutboxAutoFlush();
  await settle(50);
  stop();
  expect(waitingDays()).toEqual([]);
  expect(sentRequests.map(({ method, url, body }) => [method, new URL(url).pathname, body])).toEqual(
    ['2026-03-05', '2026-03-06'].map((date) => [
      'POST',
      '/api/workout-sessions/',
      JSON.stringify({ workoutId: '12', date, complete: true }),
    ]),
  );
});
