import { expect, type Locator, type Page } from '@playwright/test';

/** Screens that were left stay in the page, covered by the one that shows. Finds only what a person can see. */
export function shown(locator: Locator): Locator {
  const uncovered = locator.page().locator(':not([aria-hidden="true"] *)');
  return locator.filter({ visible: true }).and(uncovered);
}

/**
 * Turns the wheel over the list under the mouse. A busy machine can draw a row only when it has passed: then it begins
 * at the top again.
 */
export async function scrollTo(page: Page, row: Locator): Promise<void> {
  let turns = 0;
  await expect(async () => {
    turns += 1;
    await page.mouse.wheel(0, turns % 25 === 0 ? -25_000 : 800);
    await expect(row).toBeInViewport({ timeout: 200 });
  }).toPass({ intervals: [0] });
}

/** From then on every screen opens without reception. Give the path of an answer that one of them shows. */
export async function waitUntilKept(page: Page, answer?: string): Promise<void> {
  await expect.poll(() => page.evaluate(() => caches.has('current-build'))).toBe(true);
  // What is already on the screen is written a moment later.
  if (answer) await expect.poll(() => page.evaluate(isInDatabases, answer)).toBe(true);
}

async function isInDatabases(text: string): Promise<boolean> {
  const folder = await (await navigator.storage.getDirectory()).getDirectoryHandle('databases');
  for await (const entry of folder.values())
    if (entry instanceof FileSystemFileHandle && (await (await entry.getFile()).text()).includes(text)) return true;
  return false;
}

/** Gives a function that waits until the page has nothing left to ask for, to draw or to move. */
export function watch(page: Page): () => Promise<void> {
  const underway = new Set<object>();
  page.on('request', (request) => underway.add(request));
  page.on('requestfinished', (request) => underway.delete(request));
  page.on('requestfailed', (request) => underway.delete(request));
  const rest = () =>
    page.evaluate(async () => {
      const ending = document.getAnimations().filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity);
      await Promise.allSettled(ending.map(({ finished }) => finished));
      await new Promise((resolve) => requestIdleCallback(resolve));
    });
  return async () => {
    for (let quiet = 0; quiet < 3; quiet = underway.size > 0 ? 0 : quiet + 1) await rest();
  };
}

/** As a link within the app does, which takes a tenth of a new start. `isQuiet` is what `watch` gives. */
export async function openWithin(page: Page, address: string, isQuiet: () => Promise<void>): Promise<void> {
  await page.evaluate((path) => {
    history.pushState(null, '', path);
    dispatchEvent(new PopStateEvent('popstate'));
  }, address);
  await isQuiet();
  // A screen is empty while its code is on its way, and a quiet page may still be reading that.
  await expect(shown(page.locator('button, input, [role=heading]')).first()).toBeVisible();
  await isQuiet();
}

async function waitUntilStored(page: Page, database: string, text: string): Promise<void> {
  const isStored = () =>
    page.evaluate(
      async ([start, wanted]) => {
        const device = await navigator.storage.getDirectory();
        const folder = await device.getDirectoryHandle('databases').catch(() => undefined);
        if (!folder) return false;
        for await (const entry of folder.values()) {
          if (!entry.name.startsWith(start)) continue;
          const file = await (entry as FileSystemFileHandle).getFile();
          if ((await file.text()).includes(wanted)) return true;
        }
        return false;
      },
      [database, text] as const,
    );
  await expect.poll(isStored).toBe(true);
}

/** From then on the device keeps an action of that kind until the server has it. The page shows it a little earlier. */
export const waitUntilQueued = (page: Page, kind: string) => waitUntilStored(page, 'trenix_outbox.db', kind);

/** From then on the device has the server's answers to these. The page shows them a little earlier. */
export async function waitUntilAnswered(page: Page, ...paths: string[]): Promise<void> {
  for (const path of paths) await waitUntilStored(page, 'trenix_cache.db', `::GET::${path}`);
}

/** From then on the photo of an unfinished post outlives the page. */
export async function waitUntilDrafted(page: Page): Promise<void> {
  const names = () =>
    page.evaluate(async () => {
      let folder = await navigator.storage.getDirectory();
      for (const name of ['device', 'documents', 'post-drafts']) {
        folder = await folder.getDirectoryHandle(name, { create: true });
      }
      return Array.fromAsync(folder.keys());
    });
  await expect.poll(names).toEqual([expect.stringMatching(/\.jpg$/)]);
}

/** What the app, which has been opened before, keeps under a name on the device. */
export const keptText = (page: Page, name: string): Promise<string | undefined> =>
  page.evaluate(async (key) => {
    const answerOf = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const db = await answerOf(indexedDB.open('key-value'));
    const text = await answerOf<string | undefined>(db.transaction('values').objectStore('values').get(key));
    db.close();
    return text;
  }, name);
