import { signIn } from './support/people';
import { keptText } from './support/screens';
import { startTalk, write } from './support/talk';
import { expect, test } from './support/test';

test('two people write to each other, answer and react', async ({ page, browser }) => {
  const { me, otherPage, leave } = await startTalk(page, browser, 'block');
  const question = 'River loop before work?';
  await page.getByLabel('Message', { exact: true }).fill(question);
  await expect(otherPage.getByText('typing…')).toBeVisible();
  await page.keyboard.press('Enter');
  await expect(page.getByText(question)).toBeVisible();
  await expect(otherPage.getByText(question)).toBeVisible();
  await expect(page.getByText('Seen', { exact: true })).toBeVisible();

  await otherPage.getByText(question).click({ button: 'right' });
  await otherPage.getByRole('button', { name: 'Fire' }).click();
  await expect(page.getByText('🔥')).toBeVisible();
  await otherPage.getByText(question).click({ button: 'right' });
  await otherPage.getByRole('button', { name: 'Reply' }).click();
  await expect(otherPage.getByText(`Replying to @${me.username}`)).toBeVisible();
  // The field has the focus already.
  await otherPage.keyboard.type('I have no choice.');
  await otherPage.getByRole('button', { name: 'Send' }).click();
  await expect(page.getByText('I have no choice.')).toBeVisible();
  // Once as the message itself, once above its answer.
  await expect(page.getByText(question)).toHaveCount(2);
  await leave();
});

test('every kind of message shows, also those that only others can send', async ({ page }) => {
  await signIn(page, 'ben');
  await page.goto('/messages-tab');
  await page.getByRole('button', { name: 'Not now' }).click();
  await page.getByRole('link', { name: '@coach' }).click();
  await expect(page.getByRole('button', { name: /\.pdf/ })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Hip Thrust Shared exercise' })).toBeVisible();
  await expect(page.getByLabel('Deleted message')).toBeVisible();
  await page.getByRole('button', { name: 'Photo', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Close image' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('button', { name: 'Close image' })).toHaveCount(0);
});

test(
  'what is written without reception arrives once and in order, after a reload and a lost answer',
  { tag: '@device' },
  async ({ page, browser, expectProblem }) => {
    expectProblem(/ERR_(INTERNET_DISCONNECTED|FAILED)|Network Error/);
    const { me, otherPage, leave } = await startTalk(page, browser, 'allow');
    const userId = JSON.parse(atob(me.access.split('.')[1]!)).user_id as number;
    const kept = async () => (await keptText(page, `@kavel-message-outbox-v2:${userId}`))?.length ?? 0;
    const ENTRY = 400;

    await page.route('**/api/**', (route) => route.abort('internetdisconnected'));
    const choosing = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: 'Choose a photo' }).click();
    await (await choosing).setFiles('service/demo/media/exercises/deadlift/thumb.jpg');
    await page.getByRole('button', { name: 'Send' }).click();
    await expect(page.getByRole('button', { name: 'Photo', exact: true })).toBeVisible();
    await expect.poll(kept).toBeGreaterThan(ENTRY);
    const withPhoto = await kept();
    await write(page, 'From the cellar');
    await expect(page.getByText('From the cellar')).toBeVisible();
    await expect.poll(kept).toBeGreaterThan(withPhoto + ENTRY);

    await page.reload();
    const tryAgain = page.getByRole('button', { name: 'Try again' });
    await expect(tryAgain).toBeVisible();
    await page.unroute('**/api/**');
    // The server takes the first of them, but nobody hears of it.
    let hasLost = false;
    await page.route('**/api/messages/conversations/*/messages/', async (route) => {
      if (hasLost || route.request().method() !== 'POST') return route.continue();
      hasLost = true;
      await route.fetch();
      await route.abort();
    });
    await tryAgain.click();
    await page.getByRole('button', { name: 'Not now' }).click();

    await expect(otherPage.getByText('From the cellar')).toBeVisible();
    await expect(page.getByText(/^(Queued|Sending…)$/)).toHaveCount(0);
    for (const one of [page, otherPage]) {
      const photo = one.getByRole('button', { name: 'Photo', exact: true });
      const text = one.getByText('From the cellar');
      // Were there two of one, neither would have a place.
      const [above, below] = [await photo.boundingBox(), await text.boundingBox()];
      expect(above!.y).toBeLessThan(below!.y);
    }
    await leave();
  },
);
