/*
 * Records with the browser's camera, trims the clip on a bar with two markers, previews it and
 * shares it as a post. Most steps go through openRecorder, record and drag, in that order, because
 * the bar is there only after a recording. Results are read from the aria values of the markers
 * and from the position of the video element. One test swaps the recorder for a ready film to
 * reach lengths that would take too long to record.
 */
import { execFileSync } from 'node:child_process';

import type { Page } from '@playwright/test';

import { signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test, wholeBrowser } from './support/test';

// Holds for the whole file, except where a describe block sets its own permissions.
test.use({ ...wholeBrowser, permissions: ['camera', 'microphone'] });

const button = (page: Page, name: string) => shown(page.getByRole('button', { name, exact: true }));
const marker = (page: Page, name: 'Start' | 'End') => page.getByRole('slider', { name: `${name} of the clip` });
/**
 * Gives seconds, and needs exactly one video in the page, since evaluate refuses a locator that
 * matches several.
 */
const position = (page: Page) => page.locator('video').evaluate((film: HTMLVideoElement) => film.currentTime);

/** The video's position at every picture that the page draws, until it has begun anew. */
const watchOnce = (page: Page) =>
  page.locator('video').evaluate(async (film: HTMLVideoElement) => {
    const times = [film.currentTime];
    // Ends at the first position that is lower than the one before, and keeps it: 1.6, 1.7, 0.6
    // stops after 0.6, so the place where the film begins anew is checked too. A paused film
    // repeats its position and would go on until the test's time is up.
    while (times.length < 2 || times.at(-1)! >= times.at(-2)!) {
      // One turn for each drawn picture; requestAnimationFrame calls the promise's resolve itself.
      await new Promise(requestAnimationFrame);
      times.push(film.currentTime);
    }
    return times;
  });

async function openRecorder(page: Page): Promise<void> {
  await button(page, 'Create').click();
  await button(page, 'Record Video').click();
}

async function record(page: Page, ms: number): Promise<void> {
  await button(page, 'Start recording').click();
  // Real time passes here, so ms is roughly the length of the clip.
  await page.waitForTimeout(ms);
  await button(page, 'Stop recording').click();
  await expect(page.getByText('Trim your set')).toBeVisible();
  // The end marker stands at zero until the length is known. Dragging or reading the length before
  // that would work with an empty clip.
  await expect(marker(page, 'End')).not.toHaveAttribute('aria-valuetext', '0:00.0');
}

/** Presses the bar at one part of its width and lets go at another. */
async function drag(page: Page, from: number, to: number): Promise<void> {
  const [start, end] = [await marker(page, 'Start').boundingBox(), await page.viewportSize()];
  // The bar is taken to have 16 pixels of margin on either side. In a viewport 400 wide it is 368
  // long, so 0.25 lies at 16 + 92 = 108.
  const [left, width, y] = [16, end!.width - 32, start!.y + 20];
  await page.mouse.move(left + from * width, y);
  await page.mouse.down();
  // Moves in four steps, so the bar gets movements in between and not a single jump.
  await page.mouse.move(left + to * width, y, { steps: 4 });
  await page.mouse.up();
}

test('records a set, keeps a part of it and shares it', { tag: '@device' }, async ({ page }) => {
  await signIn(page, 'ana');
  await page.goto('/');
  await page.getByRole('tab', { name: 'Strength' }).click();
  await openRecorder(page);
  await record(page, 2500);

  // Pressed beside the start marker, not on it; the marker is expected to follow all the same.
  await drag(page, 0.1, 0.25);
  // By the half of the marker that stands beside the bar.
  await drag(page, 1.01, 0.75);
  const length = Number(await marker(page, 'End').getAttribute('aria-valuemax'));
  // A clip of 2.4 seconds is now expected to run from 0.6 to 1.8. toBeCloseTo with one digit
  // allows less than 0.05 of a difference.
  const [start, end] = [length * 0.25, length * 0.75];
  expect(Number(await marker(page, 'Start').getAttribute('aria-valuenow'))).toBeCloseTo(start, 1);
  expect(Number(await marker(page, 'End').getAttribute('aria-valuenow'))).toBeCloseTo(end, 1);
  await button(page, 'Preview').click();
  // 'Stop' shows that the preview is playing, and the return of 'Preview' that it has ended by
  // itself. Looking for 'Preview' alone would succeed before it began.
  await button(page, 'Stop').waitFor();
  await button(page, 'Preview').waitFor();
  expect(await position(page)).toBeCloseTo(start, 1);

  // The second half of a double tap must not open the next screen twice.
  await button(page, 'Use clip').dblclick();
  await expect(page.getByText('This is what will upload.')).toBeVisible();
  // Waits until the film has jumped to the start of the clip; otherwise watchOnce could note
  // positions near zero from before the jump.
  await expect.poll(() => position(page)).toBeGreaterThan(start - 0.1);
  const shownTimes = await watchOnce(page);
  expect(Math.min(...shownTimes)).toBeGreaterThan(start - 0.1);
  // The end has more room than the start, as a picture may still be drawn past it before the film
  // is set back.
  expect(Math.max(...shownTimes)).toBeLessThan(end + 0.2);

  await button(page, 'Add Exercise').click();
  // Pressed with an empty title first, to see that the post is held back with a message.
  await button(page, 'Share Post').click();
  await expect(page.getByText('Title is required')).toBeVisible();
  await page.getByLabel('Exercise Title').fill('  Front Squat ');
  await button(page, 'Share Post').click();
  await expect(page).toHaveURL(/\/uploads\?jobId=/);
  // Going back from the upload must pass over the recording screens. The pattern allows a query
  // but no further path, so the live feed doesn't count.
  await page.goBack();
  await expect(page).toHaveURL(/\/workouts(\?|$)/);
});

test(
  'goes back one screen after the other, by the back key and by the browser',
  { tag: '@device' },
  async ({ page }) => {
    await signIn(page, 'ana');
    await page.goto('/');
    await openRecorder(page);
    await record(page, 1500);
    await button(page, 'Use clip').click();
    await button(page, 'Add Exercise').click();
    await expect(page.getByText('New Post')).toBeVisible();
    // Escape stands for the back key, and must close one screen and not the whole flow. The next
    // two steps do the same by the browser's history.
    await page.keyboard.press('Escape');
    await expect(page.getByText('Preview clip')).toBeVisible();
    await page.goBack();
    await expect(page.getByText('Trim your set')).toBeVisible();
    await page.goBack();
    await expect(page).toHaveURL(/\/workouts\/live_feed/);

    // What was recorded can still be had, and doesn't stand in the way of the next recording.
    await openRecorder(page);
    // A leftover recording makes the recorder ask first; 'Continue' leads back to trimming without
    // the camera.
    await button(page, 'Continue').click();
    await expect(page.getByText('Trim your set')).toBeVisible();
    await button(page, 'Close').click();
    await openRecorder(page);
    // After this nothing is left to continue, which is why the last openRecorder below comes
    // straight to the camera.
    await button(page, 'Discard it and record').click();
    await button(page, 'Start recording').waitFor();
    await page.keyboard.press('Escape');
    await expect(button(page, 'Start recording')).toBeHidden();
    await openRecorder(page);
    await button(page, 'Close camera').click();
    await expect(button(page, 'Create')).toBeVisible();
  },
);

test(
  'goes on with the recording after a reload, and offers one that was left',
  { tag: '@device' },
  async ({ page }) => {
    await signIn(page, 'ana');
    await page.goto('/');
    await openRecorder(page);
    await record(page, 1500);
    // The reload drops what the page held in memory, so a length above zero means that the
    // recording was stored.
    await page.reload();
    await expect(marker(page, 'End')).not.toHaveAttribute('aria-valuetext', '0:00.0');

    await page.goto('/');
    await openRecorder(page);
    await button(page, 'Continue').click();
    await button(page, 'Use clip').click();
    await button(page, 'Add Exercise').click();
    await page.getByLabel('Exercise Title').fill('Sumo Squat');
    // The title was never sent, so it too has to come from what the browser kept.
    await page.reload();
    await expect(page.getByLabel('Exercise Title')).toHaveValue('Sumo Squat');
  },
);

test('keeps at most a minute of a long recording', { tag: '@device' }, async ({ page }) => {
  // Makes 90 seconds at five small pictures a second, so the film stays light. The film goes to
  // standard output, where ffmpeg can't go back to write the index of an MP4, hence the fragmented
  // form.
  const film = execFileSync(process.env.FFMPEG_PATH || 'ffmpeg', [
    ...['-v', 'error', '-f', 'lavfi', '-i', 'testsrc=size=180x320:rate=5:duration=90', '-pix_fmt', 'yuv420p'],
    ...['-movflags', 'frag_keyframe+empty_moov', '-f', 'mp4', '-'],
  ]);
  await page.route('/long-film', (route) => route.fulfill({ body: film, contentType: 'video/mp4' }));
  // Must be set before the first goto, as it runs ahead of the page's own scripts at each load.
  await page.addInitScript(() => {
    // Saves the test a minute and a half.
    const film = async (recorder: MediaRecorder) => {
      const data = await (await fetch('/long-film')).blob();
      // Data comes before stop, the order in which a real recorder reports them. Both go through
      // the on… properties, so listeners added with addEventListener would not hear them.
      recorder.ondataavailable?.(new BlobEvent('dataavailable', { data }));
      recorder.onstop?.(new Event('stop'));
    };
    MediaRecorder.prototype.start = () => {};
    // A plain function and not an arrow, because this has to be the recorder whose handlers are
    // called.
    MediaRecorder.prototype.stop = function () {
      void film(this);
    };
    // start does nothing now, so the state is fixed for code that looks whether a recording is
    // running.
    Object.defineProperty(MediaRecorder.prototype, 'state', { value: 'recording' });
  });
  await signIn(page, 'ana');
  await page.goto('/');
  await openRecorder(page);
  await record(page, 1500);
  await expect(marker(page, 'End')).toHaveAttribute('aria-valuetext', '1:00.0');
  // Half of 90 seconds is 45. The clip is then 45 to 60, and the next drag takes its end from
  // about two thirds of the bar to 90.
  await drag(page, 0.1, 0.5);
  await drag(page, 0.7, 1);
  await expect(marker(page, 'Start')).toHaveAttribute('aria-valuetext', '0:45.0');
  await expect(marker(page, 'End')).toHaveAttribute('aria-valuetext', '1:30.0');
  // Pulls the start towards 0, which would make a clip of 90 seconds. It stops at 30, a minute
  // before the end.
  await drag(page, 0.5, 0);
  await expect(marker(page, 'Start')).toHaveAttribute('aria-valuetext', '0:30.0');
});

test.describe('without permission', () => {
  // Replaces the permissions of the file for this block, so the browser refuses the camera.
  test.use({ permissions: [] });

  test('says how to allow the camera', { tag: '@device' }, async ({ page }) => {
    await signIn(page, 'ana');
    await page.goto('/');
    await openRecorder(page);
    await expect(page.getByText('The camera is switched off for this page.')).toBeVisible();
    await button(page, 'OK').click();
    await expect(button(page, 'Create')).toBeVisible();
  });
});
