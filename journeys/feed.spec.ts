import type { Page } from '@playwright/test';

import { signIn } from './support/people';
import { shown, waitUntilKept } from './support/screens';
import { expect, test } from './support/test';
import { createTrainer } from './support/workouts';

const PHOTO = 'service/demo/media/exercises/plank/thumb.jpg';
const FEED = '/workouts/live_feed?segment=activity';

const cardWith = (page: Page, caption: string) => shown(page.getByLabel(/^Post by/).filter({ hasText: caption }));

/** By the menu that a long press opens. */
async function choose(page: Page, caption: string, choice: string): Promise<void> {
  await cardWith(page, caption).getByText(caption).click({ delay: 500 });
  await page.getByRole('button', { name: choice }).click();
}

test(
  'what is written, liked and deleted without reception reaches the server once',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(/ERR_INTERNET_DISCONNECTED|Network Error/);
    const { account, send } = await createTrainer(request);
    for (const caption of ['Rain again', 'Wrong photo']) await send('POST', '/api/running/posts/', { caption });
    const feed = async () => (await send('GET', '/api/running/feed/')).results;

    await signIn(page, account);
    await page.goto(FEED);
    await expect(cardWith(page, 'Rain again')).toBeVisible();
    await waitUntilKept(page);
    await context.setOffline(true);

    await cardWith(page, 'Rain again').getByRole('button', { name: 'Kudos' }).click();
    await choose(page, 'Rain again', 'Edit caption');
    await page.getByRole('textbox').fill('Sun at last');
    await page.getByRole('button', { name: 'Save' }).click();
    await choose(page, 'Wrong photo', 'Delete post');

    await page.goto('/compose/post');
    const choosing = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: /Add photos or video/ }).click();
    await (await choosing).setFiles(PHOTO);
    await page.getByRole('textbox').fill('From the forest');
    await page.getByRole('button', { name: 'Post', exact: true }).click();
    await expect(cardWith(page, 'From the forest').getByText('Waiting to be posted')).toBeVisible();

    const expectAll = async () => {
      await expect(cardWith(page, 'From the forest')).toHaveCount(1);
      await expect(cardWith(page, 'Sun at last').getByRole('button', { name: 'Kudos, 1' })).toBeVisible();
      await expect(cardWith(page, 'Wrong photo')).toHaveCount(0);
    };
    await expectAll();
    await page.reload();
    await expectAll();

    await context.setOffline(false);
    await expect(cardWith(page, 'From the forest').getByRole('button', { name: 'Kudos' })).toBeVisible();
    await expectAll();
    await expect.poll(feed).toMatchObject([
      { caption: 'From the forest', media: [{ type: 'image' }] },
      { caption: 'Sun at last', likeCount: 1 },
    ]);
  },
);
