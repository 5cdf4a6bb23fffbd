/*
 * Lets two people talk below an exercise and compares the counts that each of them sees. The
 * exercise is created through the API with the owner's token, and then both open it by its id. The
 * helpers act on whichever page they are given, so the same steps serve both sides.
 */
import type { Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, strict, test } from './support/test';

/**
 * The sheet bears the name of the exercise, so this finds it only for one called Row.
 */
const sheetOf = (page: Page) => page.getByRole('dialog', { name: 'Row' });

async function openComments(page: Page, exerciseId: string): Promise<void> {
  await page.goto(`/player/single?exerciseId=${exerciseId}`);
  await shown(page.getByRole('button', { name: 'Comments' })).click();
}

async function write(page: Page, text: string): Promise<void> {
  await sheetOf(page).getByLabel('Write a comment').fill(text);
  await sheetOf(page).getByRole('button', { name: 'Send' }).click();
}

test('two people comment and answer, and both see the same counts', strict, async ({ page, request, browser }) => {
  const owner = await createAccount(request);
  const headers = { Authorization: `Bearer ${owner.access}` };
  const exercise = await (await request.post('/api/exercises/', { data: { name: 'Row' }, headers })).json();
  const other = await (await browser.newContext()).newPage();
  await signIn(page, owner);
  await signIn(other, await createAccount(request));

  await openComments(other, exercise.id);
  await expect(sheetOf(other).getByText('No comments yet')).toBeVisible();
  await write(other, 'Straight back!');
  // The button comes with the comment, so the owner doesn't open the sheet before the writer sees
  // it posted.
  await expect(sheetOf(other).getByRole('button', { name: 'Reply' })).toBeVisible();

  await openComments(page, exercise.id);
  await expect(sheetOf(page).getByText('1 comment')).toBeVisible();
  await sheetOf(page).getByRole('button', { name: 'Reply' }).click();
  await write(page, 'Thanks.');
  // Answers count as comments, too: one and one make 2.
  await expect(sheetOf(page).getByText('2 comments')).toBeVisible();
  await sheetOf(page).getByRole('button', { name: 'Close comments' }).click();
  await expect(page.getByLabel('2 comments')).toBeVisible();

  await openComments(other, exercise.id);
  await expect(sheetOf(other).getByText('2 comments')).toBeVisible();
  // The answer is folded away at first, though it is part of the count above.
  await sheetOf(other).getByText('View 1 reply').click();
  await expect(sheetOf(other).getByText('Thanks.')).toBeVisible();
  await other.context().close();
});
