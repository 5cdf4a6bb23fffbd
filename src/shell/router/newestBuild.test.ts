/*
 * Checks that a failed load is passed on unless the server's list of files lacks a script of this
 * page.
 */
import { appHost } from '@/native/app';

import { openInNewestBuild } from './newestBuild';

it('begins anew only where a newer build has taken the place of this one', async () => {
  const reload = jest.spyOn(appHost, 'reload').mockResolvedValue();
  const script = document.createElement('script');
  script.src = '/wellness-1.js';
  // Without running it.
  script.type = 'text/plain';
  document.head.append(script);
  // One answer for each call, in this order: the same build, no connection, another build.
  const answers = [{ files: ['/wellness-1.js'] }, new Error('no reception'), { files: ['/wellness-2.js'] }];
  globalThis.fetch = jest.fn(async () => {
    const answer = answers.shift();
    if (answer instanceof Error) throw answer;
    return { json: async () => answer } as Response;
  });

  const failure = new Error('Loading /wellness-1.js failed');
  await expect(openInNewestBuild(failure)).rejects.toBe(failure);
  await expect(openInNewestBuild(failure)).rejects.toBe(failure);
  expect(reload).not.toHaveBeenCalled();

  // Not awaited, since this promise never settles after a reload. The timer lets the pending steps
  // run first.
  void openInNewestBuild(failure);
  await new Promise((resolve) => setTimeout(resolve));
  expect(reload).toHaveBeenCalledTimes(1);
});
