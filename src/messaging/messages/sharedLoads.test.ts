/*
 * Checks on a clock set by hand when `createSharedLoads` really loads and when it shares or skips.
 */
import { createSharedLoads } from './sharedLoads';

it('asks the server once for many, and again a second later or when the clock was set back', async () => {
  const now = jest.spyOn(Date, 'now').mockReturnValue(1_000_000);
  const load = jest.fn(() => Promise.resolve(true));
  const { run } = createSharedLoads();
  await Promise.all([run('list', load), run('list', load)]);
  await run('list', load);
  expect(load).toHaveBeenCalledTimes(1);
  now.mockReturnValue(1_001_000);
  await run('list', load);
  expect(load).toHaveBeenCalledTimes(2);
  // 301 seconds before the last load: without `Math.abs` the negative difference would count as
  // recent.
  now.mockReturnValue(700_000);
  await run('list', load);
  expect(load).toHaveBeenCalledTimes(3);
});
