/*
 * Checks that messages, meal times and video recording work in a browser that lacks several newer
 * features. takeAway runs in the page before the app's own scripts and removes them, so the app
 * has to use its other ways. One long journey then passes through the message field, a photo, a
 * voice note, the time wheel and the film recorder.
 */
import { localToday } from '../src/core/localDate';
import { shown } from './support/screens';
import { startTalk } from './support/talk';
import { expect, test, wholeBrowser } from './support/test';

test.use({ ...wholeBrowser, permissions: ['camera', 'microphone'] });

/** Runs in the page, which is then like a private window, or like one on a phone that is some years old. */
function takeAway(): void {
  // Deleted from the prototypes, so that the app finds the methods missing on any instance.
  delete (StorageManager.prototype as Partial<StorageManager>).getDirectory;
  delete (FileSystemFileHandle.prototype as Partial<FileSystemFileHandle>).createWritable;

  delete (window as Partial<Window>).onscrollend;
  // Stops the browser's own scrollend before other listeners get it, as capturing on the window
  // comes first. Events that a script dispatches are not trusted and still pass.
  const keepToItself = (event: Event) => event.isTrusted && event.stopImmediatePropagation();
  window.addEventListener('scrollend', keepToItself, true);

  const supports = CSS.supports.bind(CSS) as (...condition: string[]) => boolean;
  // Answers no to the form with two arguments, such as CSS.supports('field-sizing', 'content').
  // Other questions go on to the real function, which is bound because it was taken off its
  // object.
  CSS.supports = (...condition: string[]) => condition[0] !== 'field-sizing' && supports(...condition);
  const fixed = new CSSStyleSheet();
  // Denying the support would not switch the feature off, so this rule overrides the app's own
  // styles as well.
  fixed.replaceSync('textarea { field-sizing: fixed !important }');
  document.adoptedStyleSheets = [fixed];
}

test(
  'photos, voice notes, films and wheels work without what only newer browsers have',
  { tag: '@device' },
  async ({ page, browser, request, expectProblem }) => {
    // No database opens, either.
    expectProblem(/Failed to get workouts/);
    // Has to come before startTalk, since it affects only pages loaded afterwards.
    await page.addInitScript(takeAway);
    const { me, otherPage, leave } = await startTalk(page, browser, 'allow');

    const field = page.getByLabel('Message', { exact: true });
    const heightOf = async () => (await field.boundingBox())!.height;
    expect(await heightOf()).toBe(44);
    await field.fill('One\nTwo\nThree');
    // Three lines are two more than the empty field has, at 22 pixels each: 44 + 44 = 88.
    expect(await heightOf()).toBe(44 + 2 * 22);
    await field.fill('');
    expect(await heightOf()).toBe(44);

    const choosing = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: 'Choose a photo' }).click();
    await (await choosing).setFiles('service/demo/media/exercises/deadlift/thumb.jpg');
    await page.getByRole('button', { name: 'Send' }).click();
    await page.getByRole('button', { name: 'Hold to record a voice message' }).hover();
    await page.mouse.down();
    // Two seconds of sound leave room for the playback to reach 0:01 further down.
    await expect(page.getByText('0:02')).toBeVisible();
    await page.mouse.up();
    // Once the other has it, it stays as it is on the own screen, too.
    for (const one of [otherPage, page]) {
      const photo = one.getByRole('button', { name: 'Photo', exact: true }).locator('img');
      await expect.poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
      await one.getByRole('button', { name: 'Play voice message' }).click();
      // Looks at every picture that the page draws: the note is over soon.
      await one.waitForFunction(() => document.querySelector('[role=slider][aria-valuetext="0:01"]'));
    }
    await leave();

    const meals = '/api/nutrition/meals/';
    const headers = { Authorization: `Bearer ${me.access}` };
    const meal = { name: 'Oats', date: localToday(), mealType: 'breakfast', time: '07:30', calories: 300 };
    await request.post(meals, { headers, data: meal });
    await page.goto('/nutrition');
    await shown(page.getByRole('button', { name: 'More for Oats' })).click();
    await page.getByRole('button', { name: 'Change time' }).click();
    await page.getByRole('slider', { name: 'Hour' }).evaluate((wheel) => {
      // Two rows of 38 pixels turn the hour from 07 to 09. No scrollend of the browser arrives, so
      // the wheel has to notice the stop in another way.
      wheel.firstElementChild!.scrollTop += 2 * 38;
    });
    await page.getByRole('button', { name: 'Set 09:30' }).click();
    await expect
      .poll(async () => (await request.get(`${meals}?date=${meal.date}`, { headers })).json())
      .toMatchObject([{ time: '09:30' }]);

    await page.getByRole('button', { name: 'Create', exact: true }).click();
    await page.getByRole('button', { name: 'Record Video' }).click();
    await page.getByRole('button', { name: 'Start recording' }).click();
    await page.waitForTimeout(1000);
    await page.getByRole('button', { name: 'Stop recording' }).click();
    await expect(page.getByText('Trim your set')).toBeVisible();
    // The width stays 0 until the browser has read the film, so this shows that the recording can
    // be opened.
    await expect
      .poll(() => page.locator('video').evaluate((film: HTMLVideoElement) => film.videoWidth))
      .toBeGreaterThan(0);
  },
);
