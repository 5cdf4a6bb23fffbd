import { sentRequests, server } from '@/native/http/fake';
import { answerLater, json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useHomeStore } from './store';

const home = () => useHomeStore.getState();
const summary = (repairDate: string | null) => ({
  activityStreak: { currentDays: 3, repairDate, freezesRemaining: 2 },
});

beforeEach(() => startOver());
afterEach(() => jest.useRealTimers());

test('shows the day as the device kept it, and never another day', async () => {
  jest.useFakeTimers({
    now: new Date(2027, 0, 4, 8),
    doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate', 'setTimeout'],
  });
  server.answer = () => json(summary(null));
  await home().loadSummary();
  server.answer = noAnswer;
  jest.spyOn(console, 'error').mockImplementation();
  await home().loadSummary();
  expect(home()).toMatchObject({ summary: { activityStreak: { currentDays: 3 } }, hasFailed: false });

  jest.setSystemTime(new Date(2027, 0, 5, 8));
  await home().loadSummary();
  expect(home()).toMatchObject({ summary: null, hasFailed: true });
});

test('a double tap on Repair spends one freeze', async () => {
  server.answer = () => json(summary('2027-01-02'));
  await home().loadSummary();
  const waiting = answerLater();
  const repairs = [home().repairStreak(), home().repairStreak()];
  await settle();
  waiting[0]!.answer({});
  await settle();
  // The button still shows the old day.
  void home().repairStreak();
  waiting[1]!.answer(summary(null));
  await Promise.all(repairs);
  expect(sentRequests.filter(({ method }) => method === 'POST')).toHaveLength(1);
  expect(home()).toMatchObject({ isRepairing: false, summary: { activityStreak: { repairDate: null } } });
});
