/*
 * Follows one note that is written and then changed offline, across a reload, until it reaches the
 * server. The page shows whether it is still waiting, and a direct request at the end tells what
 * the server holds.
 */
import { createAccount, signIn } from './support/people';
import { shown, waitUntilKept, waitUntilQueued } from './support/screens';
import { expect, test } from './support/test';

test(
  'a note without reception is there after a restart, can be changed, and arrives once',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(/ERR_INTERNET_DISCONNECTED|Network Error/);
    const account = await createAccount(request);
    await signIn(page, account);
    await page.goto('/(tabs)/notes');
    await expect(page.getByText('No notes yet.')).toBeVisible();
    await waitUntilKept(page);

    await context.setOffline(true);
    await shown(page.getByRole('button', { name: 'Add Note' })).click();
    await page.getByRole('textbox', { name: 'Note' }).fill('Squat cues');
    const close = page.getByRole('button', { name: 'Close', exact: true });
    await close.last().click();
    // The reload below would race with the storing of the note if this did not wait for the queue.
    await waitUntilQueued(page, 'note.save');
    await expect(page).not.toHaveURL(/create/);
    await page.reload();
    await shown(page.getByRole('button', { name: 'Squat cues' })).click();
    await page.getByRole('textbox', { name: 'Note' }).fill('Knees follow the toes');
    await close.last().click();
    await expect(page.getByText('Not saved yet')).toBeVisible();

    await context.setOffline(false);
    await expect(page.getByText('Not saved yet')).toBeHidden();
    const headers = { Authorization: `Bearer ${account.access}` };
    const onServer = await (await request.get('/api/notes/', { headers })).json();
    // An array matches only at the same length, so a second copy of the note or a leftover first
    // draft would fail here.
    expect(onServer).toMatchObject([{ content: 'Knees follow the toes' }]);
  },
);
