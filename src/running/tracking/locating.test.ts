/*
 * Tests how background fixes reach a run and how following ends, with the phone's location module
 * replaced by spies. The mocked defineTask keeps the handler that defineLocationTask registers, so
 * a test plays the phone by calling deliver. Where a fix goes depends on a sink shared by the
 * whole module, so a test that starts also stops.
 */
import { location } from '@/native/location';
import type { TakeFix } from '@/native/location/types';
import { settle } from '@/testing/answers';

import { createLocating, defineLocationTask } from './locating';

const notice = { title: '', body: '', color: '' };
const fix = { timestamp: 1, coords: { latitude: 1, longitude: 2 } };
let deliver: TakeFix;
const endWatch = jest.fn();
const takeFix = jest.fn();
const startTask = jest.spyOn(location, 'startTask');
const stopTask = jest.spyOn(location, 'stopTask');
const watch = jest.spyOn(location, 'watch');

beforeEach(() => {
  // Clears the calls but keeps the implementations, so the answers that single tests change are
  // set again below.
  jest.clearAllMocks();
  startTask.mockResolvedValue(undefined as never);
  watch.mockResolvedValue(endWatch);
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(location, 'defineTask').mockImplementation(((_: string, onFix: TakeFix) => {
    deliver = onFix;
  }) as never);
  defineLocationTask();
});

it('hands the fixes of the background to the run, until it stops', async () => {
  const locating = createLocating(takeFix);
  await locating.start('background', notice);
  deliver(fix);
  expect(takeFix).toHaveBeenCalledWith(fix);
  locating.stop();
  // Counted before the second fix, which finds no sink and asks for another stop.
  expect(stopTask).toHaveBeenCalledTimes(1);
  deliver(fix);
  expect(takeFix).toHaveBeenCalledTimes(1);
});

it('ends what an app that was killed has left running', () => {
  deliver(fix);
  expect(stopTask).toHaveBeenCalledTimes(1);
});

it('watches in front where the background fails', async () => {
  startTask.mockRejectedValue(new Error('Not allowed'));
  const locating = createLocating(takeFix);
  await locating.start('background', notice);
  expect([locating.isActive(), locating.isInBackground()]).toEqual([true, false]);
  locating.stop();
  expect(endWatch).toHaveBeenCalledTimes(1);
});

it('ends a start that comes through after the screen has closed', async () => {
  let come = (_: () => void) => {};
  watch.mockReturnValue(new Promise((resolve) => (come = resolve)));
  const locating = createLocating(takeFix);
  void locating.start('foreground', notice);
  // The watch is still pending, so this stop has nothing to end; it only raises the counter that
  // start compares once the watch arrives.
  locating.stop();
  come(endWatch);
  await settle();
  expect(endWatch).toHaveBeenCalledTimes(1);
  expect(locating.isActive()).toBe(false);
});
