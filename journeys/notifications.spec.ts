/*
 * Checks that pressing a system notification opens the conversation it belongs to and leaves none
 * behind. Notifications are out of reach for page locators, so the helper runs code inside the
 * service worker to read their texts and to imitate the press.
 */
import type { BrowserContext } from '@playwright/test';

import { createAccount } from './support/people';
import { openTalk, startConversation, startTalk, write } from './support/talk';
import { expect, test, wholeBrowser } from './support/test';

test.use(wholeBrowser);

/** Where the app's service worker runs, which these types don't know. */
interface WorkerScope {
  registration: ServiceWorkerRegistration;
  NotificationEvent: new (type: string, about: { notification: Notification }) => Event;
}

/** What the device shows, and the press on the only one that it shows: it lies outside of every page. */
function notificationsOf(context: BrowserContext) {
  // Looked up at each call, and there has to be a registered worker by then.
  const worker = () => context.serviceWorkers()[0]!;
  return {
    texts: () =>
      worker().evaluate(async () => {
        const { registration } = self as unknown as WorkerScope;
        return (await registration.getNotifications()).map(({ body }) => body);
      }),
    press: () =>
      worker().evaluate(async () => {
        const { NotificationEvent, registration } = self as unknown as WorkerScope;
        // With nothing on display this is undefined and the event could not be built, so the test
        // waits for the text before it presses.
        const [notification] = await registration.getNotifications();
        dispatchEvent(new NotificationEvent('notificationclick', { notification: notification! }));
      }),
  };
}

test(
  'a pressed notification leads from one conversation to the other',
  { tag: '@device' },
  async ({ page, context, browser }) => {
    await context.grantPermissions(['notifications']);
    const { me, otherPage, path, leave } = await startTalk(page, browser, 'block');
    const third = await createAccount(page.request);
    // Another conversation is open when the message arrives, so the press has somewhere to lead.
    await openTalk(page, await startConversation(page, me, third.username));

    const { press, texts } = notificationsOf(context);
    await write(otherPage, 'I am at the gate');
    await expect.poll(texts).toEqual(['I am at the gate']);
    await press();
    await expect(page).toHaveURL(path);
    await expect(page.getByText('I am at the gate')).toBeVisible();
    await expect(page.getByRole('progressbar')).toHaveCount(0);
    expect(await texts()).toEqual([]);
    await leave();
  },
);
