/*
 * Drives both ends of a talk: one page records by holding the microphone, the other plays what
 * arrives.
 */
import { startTalk } from './support/talk';
import { expect, test, wholeBrowser } from './support/test';

test.use(wholeBrowser);

test(
  'what somebody says while holding the microphone is heard by the other',
  { tag: '@device' },
  async ({ page, browser }) => {
    await page.context().grantPermissions(['microphone']);
    const { otherPage, leave } = await startTalk(page, browser, 'allow');
    const microphone = page.getByRole('button', { name: 'Hold to record a voice message' });

    // Pulled to the left it is thrown away.
    await microphone.hover();
    await page.mouse.down();
    await expect(page.getByText('0:01')).toBeVisible();
    await page.mouse.move(100, 800);
    await expect(page.getByText('Release to cancel')).toBeVisible();
    await page.mouse.up();
    await expect(page.getByLabel('Message', { exact: true })).toBeVisible();

    await microphone.hover();
    await page.mouse.down();
    // Held until three seconds show, which leaves the other page enough to play for its place to
    // reach 0:02.
    await expect(page.getByText('0:03')).toBeVisible();
    await page.mouse.up();

    const play = otherPage.getByRole('button', { name: 'Play voice message' });
    // Two recordings were begun, but exactly one may arrive: the one released after the pull to
    // the left must not be sent.
    await expect(play).toHaveCount(1);
    await play.click();
    const place = otherPage.getByRole('slider', { name: 'Place in the voice message' });
    // Seen while the message plays, so it proves that the place moves along.
    await expect(place).toHaveAttribute('aria-valuetext', '0:02');
    // It ends, and can be played again.
    await expect(place).toHaveAttribute('aria-valuetext', '0:00');
    await expect(play).toBeEnabled();
    await leave();
  },
);
