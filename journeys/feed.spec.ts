/*
 * Follows posts from the composer to the feed and on to other people, and compares the pages with
 * the answers of the service. Helpers write a post, choose from its menu and comment, and
 * createTrainer supplies new accounts with a send function that speaks to the service directly.
 * The tests cover two people at once, work without reception, failing and hanging requests,
 * unreadable files and drafts. Changes may show on the device before the service has them, so many
 * checks look at both sides.
 */
import { readFileSync } from 'node:fs';

import type { FileChooser, Page } from '@playwright/test';

import { signIn } from './support/people';
import { shown, waitUntilDrafted, waitUntilKept } from './support/screens';
import { expect, strict, test } from './support/test';
import { createTrainer } from './support/workouts';

const PHOTO = 'service/demo/media/exercises/plank/thumb.jpg';
const MOVING = 'service/demo/media/exercises/deadlift/preview.gif';
const FEED = '/workouts/live_feed?segment=activity';

/**
 * Finds a post by its caption, so a changed caption also changes which card is found.
 */
const cardWith = (page: Page, caption: string) => shown(page.getByLabel(/^Post by/).filter({ hasText: caption }));

/** By the menu that a long press opens. */
async function choose(page: Page, caption: string, choice: string): Promise<void> {
  // The button is held down for half a second, which turns the click into a long press.
  await cardWith(page, caption).getByText(caption).click({ delay: 500 });
  await page.getByRole('button', { name: choice }).click();
}

async function pick(page: Page, ...files: Parameters<FileChooser['setFiles']>): Promise<void> {
  // Has to wait before the click, or the chooser could open unnoticed.
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: /Add photos or video/ }).click();
  await (await choosing).setFiles(...files);
}

async function writeWithPhoto(page: Page, caption: string): Promise<void> {
  await page.goto('/compose/post');
  await pick(page, PHOTO);
  await page.getByRole('textbox').fill(caption);
}

async function postPhoto(page: Page, caption: string): Promise<void> {
  await writeWithPhoto(page, caption);
  await page.getByRole('button', { name: 'Post', exact: true }).click();
  // The card appears before the photo is uploaded. With a fast connection this state is short, so
  // the callers keep the upload from finishing: one is offline, the other holds the request back.
  await expect(cardWith(page, caption).getByText('Waiting to be posted')).toBeVisible();
}

async function say(page: Page, text: string): Promise<void> {
  const sheet = page.getByRole('dialog', { name: 'Comments' });
  await sheet.getByLabel('Write a comment').fill(text);
  await sheet.getByRole('button', { name: 'Send' }).click();
  // The comment has to appear before the sheet closes, so the caller can rely on it having been
  // taken in.
  await expect(sheet.getByText(text)).toBeVisible();
  await sheet.getByRole('button', { name: 'Close comments' }).click();
}

test('two people post, comment and answer, and see the same counts', strict, async ({ page, request, browser }) => {
  const [author, friend] = [await createTrainer(request), await createTrainer(request)];
  // The friend follows the author first, so that the author's post belongs in the friend's feed.
  await friend.send('POST', `/api/users/${author.account.username}/follow/`);
  // A context of its own keeps the two sign-ins apart.
  const other = await (await browser.newContext()).newPage();
  await signIn(page, author.account);
  await signIn(other, friend.account);

  await page.goto('/compose/post');
  await page.getByRole('textbox').fill('Lake loop on Sunday?');
  await page.getByRole('button', { name: 'Post', exact: true }).click();
  const post = cardWith(page, 'Lake loop');
  await expect(post.getByRole('button', { name: 'Kudos' })).toBeVisible();

  await other.goto(FEED);
  const seen = cardWith(other, 'Lake loop');
  await seen.getByRole('button', { name: 'Kudos' }).click();
  await seen.getByRole('button', { name: 'Comments' }).click();
  await say(other, 'I am in.');
  // The number in the button's name comes from the friend's own kudos and is seen without a
  // reload.
  await expect(seen.getByRole('button', { name: 'Kudos, 1' })).toBeVisible();

  // What somebody is told of leads to the post itself.
  const told = async () => JSON.stringify(await author.send('GET', '/api/notifications/'));
  // Polls the service until the notification exists, since the page opened next would otherwise be
  // empty.
  await expect.poll(told).toContain('commented');
  await page.goto('/notifications');
  await shown(page.getByRole('button', { name: 'commented on your post' })).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Reply' }).click();
  await say(page, 'At eight then.');
  // The author never loaded the feed again, so the friend's kudos has to come with the opened
  // post.
  await expect(shown(page.getByRole('button', { name: 'Kudos, 1' }))).toBeVisible();

  // Both comments, the friend's and the author's reply, have to be with the service before the
  // friend's pages are expected to say 2.
  await expect.poll(async () => (await author.send('GET', '/api/running/feed/')).results[0].commentCount).toBe(2);
  // The second time the phone knows the post, and asks for it again.
  for (let opening = 1; opening <= 2; opening += 1) {
    await seen.getByText('Lake loop').click();
    await expect(shown(other.getByRole('heading', { name: 'Activity' }))).toBeVisible();
    await shown(other.getByRole('button', { name: 'Comments, 2' })).click();
    const sheet = other.getByRole('dialog', { name: 'Comments' });
    await expect(sheet.getByText('I am in.')).toBeVisible();
    await sheet.getByRole('button', { name: 'Close comments' }).click();
    await shown(other.getByRole('button', { name: 'Back' })).click();
  }

  // The author is still at the post that the notification opened, so this is the address of the
  // post itself.
  const address = new URL(page.url()).pathname;
  for (const [reader, place] of [
    [page, FEED],
    [other, FEED],
    [other, address],
  ] as const) {
    // A full load drops what the page had in memory. The counts have to be the same for both
    // people, in the feed and at the post.
    await reader.goto(place);
    await expect(shown(reader.getByRole('button', { name: 'Kudos, 1' }))).toBeVisible();
    await expect(shown(reader.getByRole('button', { name: 'Comments, 2' }))).toBeVisible();
  }
  await other.context().close();
});

test(
  'what is written, liked and deleted without reception reaches the server once',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(/ERR_INTERNET_DISCONNECTED|Network Error/);
    const { account, send } = await createTrainer(request);
    for (const caption of ['Rain again', 'Wrong photo']) await send('POST', '/api/running/posts/', { caption });
    // Reads the feed from the service, past anything that the device shows early.
    const feed = async () => (await send('GET', '/api/running/feed/')).results;

    await signIn(page, account);
    await page.goto(FEED);
    await expect(cardWith(page, 'Rain again')).toBeVisible();
    // What is not yet kept on the device would be missing after the offline reload.
    await waitUntilKept(page);
    await context.setOffline(true);

    // The like comes before the change of the caption, so both wait for the same post and neither
    // may push out the other.
    await cardWith(page, 'Rain again').getByRole('button', { name: 'Kudos' }).click();
    await choose(page, 'Rain again', 'Edit caption');
    await page.getByRole('textbox').fill('Sun at last');
    await page.getByRole('button', { name: 'Save' }).click();
    await choose(page, 'Wrong photo', 'Delete post');

    await postPhoto(page, 'From the forest');

    // The same three findings are checked offline, after the reload and again with a connection.
    // Counting the new post guards against a second card for it, once as a waiting post and once
    // as the one from the service.
    const expectAll = async () => {
      await expect(cardWith(page, 'From the forest')).toHaveCount(1);
      await expect(cardWith(page, 'Sun at last').getByRole('button', { name: 'Kudos, 1' })).toBeVisible();
      await expect(cardWith(page, 'Wrong photo')).toHaveCount(0);
    };
    await expectAll();
    await page.reload();
    await expectAll();

    await context.setOffline(false);
    // A name without a number also fits while counts are zero; the button itself tells that the
    // card has become a real post.
    await expect(cardWith(page, 'From the forest').getByRole('button', { name: 'Kudos' })).toBeVisible();
    await expectAll();
    // The lengths have to agree as well: two posts mean that the deleted one is gone and the new
    // one arrived once.
    await expect.poll(feed).toMatchObject([
      { caption: 'From the forest', media: [{ type: 'image' }] },
      { caption: 'Sun at last', likeCount: 1 },
    ]);
  },
);

test('a next page that fails does not look like the end of the feed', async ({ page, request, expectProblem }) => {
  expectProblem(/status of 500|Failed to load more activity/);
  const { account, send } = await createTrainer(request);
  // One post more than the first page holds. The newest come first, so Day 21 to Day 2 fill that
  // page and Day 1 is left for the next.
  for (let number = 1; number <= 21; number += 1) {
    await send('POST', '/api/running/posts/', { caption: `Day ${number}` });
  }
  // Matches just requests with an offset, so the first page still comes from the service.
  const nextPage = /\/api\/running\/feed\/\?.*offset=/;
  await page.route(nextPage, (route) => route.fulfill({ status: 500, json: {} }));
  await signIn(page, account);
  await page.goto(FEED);
  const end = shown(page.getByText("Couldn't load more"));
  await end.scrollIntoViewIfNeeded();
  // Attached is enough, as the post may lie outside the visible part. Day 1 must be missing, or
  // the failure would not have been tested.
  await expect(page.getByText('Day 2', { exact: true })).toBeAttached();
  await expect(page.getByText('Day 1', { exact: true })).toHaveCount(0);

  await page.unroute(nextPage);
  // The list tries by itself, too, and may be first.
  await shown(page.getByRole('button', { name: 'Try again' }))
    .click({ timeout: 3000 })
    .catch(() => {});
  // Whoever tried again, the button or the list, the missing post has to arrive and the notice has
  // to go.
  await expect(page.getByText('Day 1', { exact: true })).toBeAttached();
  await expect(end).toHaveCount(0);
});

test('a photo that gets stuck holds back nothing else', { tag: '@device' }, async ({ page, request }) => {
  const { account, send } = await createTrainer(request);
  await send('POST', '/api/running/posts/', { caption: 'Rain again' });
  // The upload is neither answered nor refused, so it stays open for the whole test.
  await page.route('**/api/running/posts/*/media/', () => {});
  await signIn(page, account);
  await postPhoto(page, 'From the forest');

  // Set up before the click, to catch the answer even if it comes at once.
  const liked = page.waitForResponse('**/api/running/posts/*/like/');
  await cardWith(page, 'Rain again').getByRole('button', { name: 'Kudos' }).click();
  expect((await liked).ok()).toBe(true);
  // Shows that the upload was still hanging when the like got through.
  await expect(cardWith(page, 'From the forest').getByText('Waiting to be posted')).toBeVisible();
});

test('a post takes a picture of any kind, and says what it lacks', { tag: '@device' }, async ({ page, request }) => {
  const { account, send } = await createTrainer(request);
  await signIn(page, account);
  await page.goto('/compose/post');
  const [moving, photo] = [readFileSync(MOVING), readFileSync(PHOTO)];
  // The second file has the name and type of a photo but contains text, so it can be found out by
  // its content alone. It may not take the two good ones with it.
  await pick(page, [
    { name: 'deadlift.gif', mimeType: 'image/gif', buffer: moving },
    { name: 'notes.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('Not a photo') },
    { name: 'plank.jpg', mimeType: 'image/jpeg', buffer: photo },
  ]);
  await expect(page.getByText("This device can't read notes.jpg.")).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  // Pictures without words are not enough for a post, and the page says so instead of leaving the
  // button dead without a reason.
  await expect(page.getByRole('button', { name: 'Post', exact: true })).toBeDisabled();
  await expect(page.getByText('Write a few words, then you can post.')).toBeVisible();

  await page.getByRole('textbox').fill('Deadlifts, then a plank');
  await page.getByRole('button', { name: 'Post', exact: true }).click();
  // Two pictures out of three files, and the moving one is also stored as an image.
  await expect
    .poll(async () => (await send('GET', '/api/running/feed/')).results)
    .toMatchObject([{ caption: 'Deadlifts, then a plank', media: [{ type: 'image' }, { type: 'image' }] }]);
});

test(
  'a half-written post outlives a reload, and is not lost behind the filter of the feed',
  { tag: '@device' },
  async ({ page, request }) => {
    const { account, send } = await createTrainer(request);
    await signIn(page, account);
    // The first start empties what a former person may have left.
    await page.goto(FEED);
    await waitUntilKept(page);
    await writeWithPhoto(page, 'Along the lake');
    // Without this wait the reload could come before the draft is written.
    await waitUntilDrafted(page);
    await page.reload();
    await expect(page.getByRole('textbox')).toHaveValue('Along the lake');
    const photo = page.getByRole('img', { name: 'Photo 1' });
    // An image that failed to load has a natural width of 0, so this tells that the photo itself
    // survived and not just its place in the draft.
    await expect.poll(() => photo.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBeGreaterThan(0);
    await page.getByRole('button', { name: 'Post', exact: true }).click();
    await expect
      .poll(async () => (await send('GET', '/api/running/feed/')).results)
      .toMatchObject([{ caption: 'Along the lake', media: [{ type: 'image' }] }]);

    // Takes text posts out of the feed. The first post has a photo and does not depend on that
    // choice, the next one has words alone and would be hidden.
    await page.getByRole('button', { name: 'Filter feed' }).click();
    await page.getByRole('checkbox', { name: 'Text posts' }).click();
    await page.getByRole('button', { name: 'Done' }).click();
    await page.goto('/compose/post');
    // Posting has to clear the draft, the photo included, or the next post would begin with the
    // old one.
    await expect(page.getByRole('textbox')).toHaveValue('');
    await expect(photo).toBeHidden();
    await page.getByRole('textbox').fill('And back');
    await page.getByRole('button', { name: 'Post', exact: true }).click();
    // The button offers a way past the filter, so the author sees the new post and does not take
    // it for lost.
    await page.getByRole('button', { name: 'Show them' }).click();
    await expect(shown(page.getByText('And back'))).toBeVisible();
    await expect(shown(page.getByText('Along the lake'))).toBeVisible();
  },
);
