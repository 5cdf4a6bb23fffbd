/*
 * Saves or shares the picture of a run from a piece opened on its own page, and judges the
 * finished file, not the preview. The map comes from a route that has to stand before the piece
 * opens. `save` catches the download and lets the page itself decode the PNG, so that the tests
 * can compare size, transparency and number of colours without a picture to match pixel by pixel.
 */
import { readFile } from 'node:fs/promises';

import type { Page } from '@playwright/test';

import { openPiece } from './support/pieces';
import { expect, test } from './support/test';

/** A small map with a runner's colour on it. */
const way = `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="250"><rect width="400" height="250" fill="#0f1216"/>
  <path d="M36 125 200 36 364 125 200 214z" fill="none" stroke="#53D8FF" stroke-width="4"/></svg>`;

/** What the saved file shows: its size, how much of it is see-through, and how many colours it has. */
async function save(page: Page) {
  // The wait begins before the click, or a quick download could be over before anyone listens.
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Save', exact: true }).click(),
  ]);
  await page.getByRole('button', { name: 'OK' }).click();
  const file = await readFile(await download.path());
  const seen = await page.evaluate(
    async (address) => {
      // The browser serves as the PNG decoder. Without `decode`, the picture could still have no
      // size when the canvas is made.
      const picture = new Image();
      picture.src = address;
      await picture.decode();
      const { naturalWidth: width, naturalHeight: height } = picture;
      const canvas = new OffscreenCanvas(width, height).getContext('2d')!;
      canvas.drawImage(picture, 0, 0);
      const { data } = canvas.getImageData(0, 0, width, height);
      const colors = new Set<number>();
      let clear = 0;
      // Four bytes make a pixel: red, green, blue, alpha. One with alpha 0 counts as clear and its
      // colour is ignored; the others are packed into one number, so 83, 216, 255 becomes 0x53D8FF
      // and is counted once.
      for (let at = 0; at < data.length; at += 4) {
        if (data[at + 3] === 0) clear++;
        else colors.add((data[at]! << 16) | (data[at + 1]! << 8) | data[at + 2]!);
      }
      return { size: [width, height], clear: clear / (width * height), colors: colors.size };
    },
    `data:image/png;base64,${file.toString('base64')}`,
  );
  return { ...seen, name: download.suggestedFilename() };
}

test('saves the picture of a run in its exact size, as a card and as a sticker', async ({ page }) => {
  await page.route('/way.svg', (route) => route.fulfill({ contentType: 'image/svg+xml', body: way }));
  await openPiece(page, 'shareImage');
  await page.getByRole('button', { name: 'Share as image' }).click();

  const card = await save(page);
  expect(card).toMatchObject({ name: 'kavel-run-2026-05-03.png', size: [1080, 1920], clear: 0 });
  // A blank picture would have the right size too, but hardly more than one colour.
  expect(card.colors).toBeGreaterThan(100);

  await page.getByRole('tab', { name: 'Sticker' }).click();
  const sticker = await save(page);
  expect(sticker.size).toEqual([1080, 1440]);
  // Of 1080 × 1440 = 1,555,200 pixels, more than 777,600 have to be fully see-through.
  expect(sticker.clear).toBeGreaterThan(0.5);
  expect(sticker.colors).toBeGreaterThan(100);

  await page.getByRole('button', { name: 'Wide' }).click();
  expect((await save(page)).size).toEqual([1224, 540]);
});

test('hands the picture to the share sheet where the browser has one', async ({ page }) => {
  // Runs before the page's own scripts, so they find a share sheet from the start. It notes the
  // name and type of each file and succeeds at once.
  await page.addInitScript(() => {
    const shared: string[] = [];
    const share = async ({ files }: ShareData) =>
      void shared.push(...files!.map(({ name, type }) => `${name} ${type}`));
    Object.assign(window, { shared });
    Object.defineProperties(navigator, { share: { value: share }, canShare: { value: () => true } });
  });
  await page.route('/way.svg', (route) => route.fulfill({ contentType: 'image/svg+xml', body: way }));
  await openPiece(page, 'shareImage');
  await page.getByRole('button', { name: 'Share as image' }).click();
  await page.getByRole('button', { name: 'Share', exact: true }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  expect(await page.evaluate('shared')).toEqual(['kavel-run-2026-05-03.png image/png']);
});
