/*
 * Counts how often `persist` sends a request that the fake server answers, refuses or leaves
 * unanswered. Some tests move the clock, since another try depends on how long the last one took,
 * when the line was found silent and whether the server has lately answered. The last two outlive
 * a single call, so the order of the `ask` calls within a test matters.
 */
import { server } from '@/native/http/fake';
import { json, noAnswer, noAnswerInTime } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { resetInMemoryAccountState } from '../session/viewer';
import { client } from './client';
import { persist } from './persist';

let asked: number;

/** Gives what comes of it and how often it was asked. */
async function ask(answers: (() => ReturnType<typeof json>)[]) {
  asked = 0;
  // The last answer repeats for further requests, so `[noAnswer]` means silence throughout.
  server.answer = () => answers[Math.min(asked++, answers.length - 1)]!();
  const outcome = await persist(() => client.post('/api/me/')).then(
    () => 'answered',
    () => 'failed',
  );
  return [outcome, asked];
}

beforeEach(() => startOver());
afterEach(() => jest.restoreAllMocks());

it('tries again after a start, and fails at once where nothing gets through', async () => {
  expect(await ask([noAnswer, () => json({})])).toEqual(['answered', 2]);
  const inAnHour = Date.now() + 60 * 60_000;
  const clock = jest.spyOn(Date, 'now').mockReturnValue(inAnHour);
  expect(await ask([noAnswer])).toEqual(['failed', 3]);
  // The failure just before marked the line as silent at this same mocked time, so there is no
  // second try; 11 seconds later the 10 of `SILENT_MS` are over.
  expect(await ask([noAnswer])).toEqual(['failed', 1]);
  clock.mockReturnValue(inAnHour + 11_000);
  expect(await ask([noAnswer, () => json({})])).toEqual(['answered', 2]);
});

it('keeps nobody waiting for another try who has waited long, unless the server answers others', async () => {
  const tomorrow = Date.now() + 24 * 60 * 60_000;
  const clock = jest.spyOn(Date, 'now').mockReturnValue(tomorrow);
  const noAnswerForLong = () => {
    // Each request takes 6 seconds by the mocked clock, more than the 5 after which only a recent
    // answer allows another try.
    clock.mockReturnValue(Date.now() + 6_000);
    return noAnswer();
  };
  expect(await ask([noAnswerForLong])).toEqual(['failed', 1]);
  await ask([() => json({})]);
  expect(await ask([noAnswerForLong])).toEqual(['failed', 3]);
});

it('repeats only what got lost', async () => {
  expect(await ask([() => json({})])).toEqual(['answered', 1]);
  expect(await ask([noAnswer, noAnswer, () => json({})])).toEqual(['answered', 3]);
  expect(await ask([noAnswer])).toEqual(['failed', 3]);
  // A time limit that ran out has a `code` on its cause, and a 500 is an answer, so neither is
  // repeated.
  expect(await ask([noAnswerInTime])).toEqual(['failed', 1]);
  expect(await ask([() => json({}, 500)])).toEqual(['failed', 1]);
});

it('asks nothing more for somebody who has left', async () => {
  await ask([() => json({})]);
  const leave = () => {
    // The viewer changes while the request is under way, so `isSameViewer` is false by the time
    // `persist` could repeat it.
    resetInMemoryAccountState();
    return noAnswer();
  };
  expect(await ask([leave])).toEqual(['failed', 1]);
});

it('asks once more for whatever is read', async () => {
  await ask([() => json({})]);
  let isLost = false;
  server.answer = () => {
    if (isLost) return json({ id: 1 });
    isLost = true;
    return noAnswer();
  };
  expect((await client.get('/api/me/')).data).toEqual({ id: 1 });
});
