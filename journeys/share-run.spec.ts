/*
 * Follows one run from the service to its map, then into a post with a photo that is written
 * online and sent offline. The run is created through the service for a fresh trainer, whose feed
 * therefore starts empty. That feed is asked twice: without reception it must still be empty, and
 * with reception it must get exactly one post without another click.
 */
import { createTrainer } from './support/workouts';
import { signIn } from './support/people';
import { shown, waitUntilKept } from './support/screens';
import { expect, test } from './support/test';

const PHOTO = 'service/demo/media/exercises/plank/thumb.jpg';

test(
  'a run stands on its map, and is shared with a photo from where there is no reception',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(/ERR_INTERNET_DISCONNECTED/);
    const { account, send } = await createTrainer(request);
    const { id } = await send('POST', '/api/running/runs/', {
      date: '2026-03-01',
      distance_m: 1200,
      duration_s: 400,
      run_type: 'easy',
      source: 'gps',
      splits: [330],
      route: [
        [41.922, -87.6357],
        [41.9257, -87.636],
        [41.9262, -87.6303],
      ],
    });
    const feed = async () => (await send('GET', '/api/running/feed/')).results;

    await signIn(page, account);
    await page.goto(`/running/run-detail?id=${id}`);
    await expect(page.getByRole('region', { name: 'Map' })).toBeVisible();
    await expect(page.getByRole('img', { name: 'Finish' })).toBeVisible();
    await expect(page.getByText('© OpenStreetMap contributors')).toBeVisible();

    await page.goto(`/running?shareRunId=${id}`);
    // Begun before the click and awaited after it, so the file chooser cannot open unnoticed.
    const choosing = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: /Add photos or video/ }).click();
    await (await choosing).setFiles(PHOTO);
    await expect(page.getByRole('img', { name: 'Photo 1' })).toBeVisible();
    await page.getByRole('textbox', { name: /Say something/ }).fill('From the lake');

    // Has to come before the connection goes, as the app's files must be kept by then.
    await waitUntilKept(page);
    await context.setOffline(true);
    await page.getByRole('button', { name: 'Post to feed' }).click();
    await shown(page.getByRole('button', { name: 'OK' })).click();
    // The service is asked from outside the browser's context, so it answers although the page is
    // offline.
    expect(await feed()).toEqual([]);

    await context.setOffline(false);
    await expect
      .poll(feed, { timeout: 20_000 })
      .toMatchObject([{ runId: id, caption: 'From the lake', media: [{ type: 'image' }] }]);
  },
);
