import { connect, createServer, type AddressInfo, type Socket } from 'node:net';

import type { APIRequestContext, Page } from '@playwright/test';

import { createAccount, signIn, signInByForm, signOut, type Account } from './support/people';
import { shown } from './support/screens';
import { expect, test as base, wholeBrowser } from './support/test';

/** The way to the service. It can be cut at any moment, also in the middle of a request. */
interface Connection {
  url: string;
  cut(): void;
  restore(): void;
}

const test = base.extend<{ connection: Connection }>({
  connection: async ({ service }, provide) => {
    const { hostname, port } = new URL(service.url);
    // Holds both ends of each relayed connection, the browser's and the service's, so that a cut
    // reaches them all.
    const open = new Set<Socket>();
    let isCut = false;
    // An error event without a listener would throw and end the test process, and broken sockets
    // are the purpose here. A closed socket leaves the set by itself.
    const keep = (socket: Socket) => {
      open.add(socket);
      return socket.on('error', () => {}).on('close', () => open.delete(socket));
    };
    const server = createServer((socket) => {
      // While the way is cut, a new connection is accepted and dropped at once, so the page sees a
      // network error and doesn't wait.
      if (isCut) return void socket.destroy();
      const onward = keep(connect(Number(port), hostname));
      // The bytes go through unchanged in both directions: from the browser to the service, and
      // its answers back.
      keep(socket).pipe(onward).pipe(socket);
    });
    // Port 0 lets the system choose a free one, which can be read only once the server listens.
    await new Promise<void>((resolve) => server.listen(0, hostname, resolve));
    const cut = () => {
      isCut = true;
      for (const socket of open) socket.destroy();
    };
    const url = `http://${hostname}:${(server.address() as AddressInfo).port}`;
    // Restoring only lets new connections in. Those that were cut stay dead, so the page has to
    // send its request again.
    await provide({ url, cut, restore: () => void (isCut = false) });
    // Open connections would keep the server from closing, so they are destroyed first.
    cut();
    server.close();
  },
  // Pages and the request fixture both take their address from here, so a cut stops them alike.
  baseURL: ({ connection }, provide) => provide(connection.url),
});

// Recording needs a camera and a microphone, and the permissions spare the test a prompt.
test.use({ ...wholeBrowser, permissions: ['camera', 'microphone'] });

const UPLOAD = '**/api/exercise-upload-sessions/*/video/';

const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name, exact: true }));
/**
 * Matches 1% to 99%, but neither 0% nor 100%: the upload has begun and isn't over.
 */
const partlyUploaded = (page: Page) => page.getByText(/^[1-9]\d?% uploaded$/);

/** Records a set and fills in its title. */
async function recordSet(page: Page, title: string): Promise<void> {
  await button(page, 'Create').click();
  await button(page, 'Record Video').click();
  await button(page, 'Start recording').click();
  // Gives the clip some length before the recording stops.
  await page.waitForTimeout(1500);
  await button(page, 'Stop recording').click();
  await button(page, 'Use clip').click();
  await button(page, 'Add Exercise').click();
  await page.getByLabel('Exercise Title').fill(title);
}

async function share(page: Page): Promise<void> {
  await button(page, 'Share Post').click();
  await expect(page).toHaveURL(/\/uploads\?jobId=/);
}

/** Lets ten kilobytes a second leave the page, so that an upload takes a while. */
async function slowDown(page: Page): Promise<void> {
  const browser = await page.context().newCDPSession(page);
  // The throughput counts in bytes a second, and -1 sets no limit, so only the way up is slow.
  const conditions = { offline: false, latency: 0, downloadThroughput: -1, uploadThroughput: 10 * 1024 };
  await browser.send('Network.emulateNetworkConditions', conditions);
}

async function exercisesOf(request: APIRequestContext, { access }: { access: string }): Promise<string[]> {
  const answer = await request.get('/api/exercises/?mine=true', { headers: { authorization: `Bearer ${access}` } });
  const { results } = await answer.json();
  return results.map(({ name }: { name: string }) => name);
}

/**
 * Set anew before each test. The tests use its access token to ask the service for the exercises
 * of just this account.
 */
let account: Account & { access: string };
test.beforeEach(async ({ page, request }) => {
  account = await createAccount(request);
  await signIn(page, account);
  await page.goto('/home');
});

test('uploads a recorded set and leads to it', { tag: '@device' }, async ({ page }) => {
  await recordSet(page, 'Front Squat');
  await share(page);
  await expect(page).toHaveURL(/\/workouts\?initialTab=exercises/);
  await expect(button(page, /^Front Squat$/)).toBeVisible();
});

test(
  'goes on after a lost connection, a reload and a closed tab, and makes one exercise',
  { tag: '@device' },
  async ({ page, context, request, connection, expectProblem }) => {
    expectProblem(/net::ERR_|Network Error/);
    await recordSet(page, 'Deadlift');
    await slowDown(page);
    await share(page);
    await expect(partlyUploaded(page)).toBeVisible();

    connection.cut();
    // The count falls back to 0% after the cut, so a higher number after restoring shows that
    // bytes flow again.
    await expect(page.getByText('0% uploaded')).toBeVisible();
    connection.restore();
    await expect(partlyUploaded(page)).toBeVisible();

    await page.reload();
    await expect(partlyUploaded(page)).toBeVisible();

    // The second tab opens while the first still uploads. Once the first is closed, the second has
    // to bring the upload to its end.
    const other = await context.newPage();
    await other.goto(page.url());
    await expect(partlyUploaded(other)).toBeVisible();
    await page.close();
    await expect(other).toHaveURL(/\/workouts\?initialTab=exercises/);
    // One entry, though the upload was interrupted several times: no new attempt may make a second
    // exercise.
    expect(await exercisesOf(request, account)).toEqual(['Deadlift']);
  },
);

test(
  'makes an exercise of a video of the phone, though the page is closed meanwhile',
  { tag: '@device' },
  async ({ page, request }) => {
    await page.goto('/exercises/add');
    await page.getByLabel('Exercise title *').fill('Lunge');
    // The wait begins before the click, or the event could pass unnoticed.
    const choosing = page.waitForEvent('filechooser');
    await button(page, /^Pick a video/).click();
    await (await choosing).setFiles('journeys/support/film.mp4');
    // The handler never answers, so the first upload hangs at 0%. It serves one request only, and
    // the attempt after the reload gets through.
    await page.route(UPLOAD, () => {}, { times: 1 });
    await button(page, 'Save Exercise').click();
    await expect(page.getByText('0% uploaded')).toBeVisible();
    // While the video is held back, the service must not list the exercise yet.
    expect(await exercisesOf(request, account)).toEqual([]);
    await page.reload();
    await expect(page).toHaveURL(/\/workouts\?initialTab=exercises/);
    await expect(button(page, /^Lunge/)).toBeVisible();
  },
);

test('cancels in the middle', { tag: '@device' }, async ({ page, request }) => {
  await recordSet(page, 'Bench Press');
  await slowDown(page);
  await share(page);
  await expect(partlyUploaded(page)).toBeVisible();
  // Listens before the click, as the answer may come before the text does. It is awaited ahead of
  // the reload, which could otherwise break off the request.
  const told = page.waitForResponse(/\/cancel\/$/);
  await button(page, 'Cancel').click();
  await button(page, 'Cancel upload').click();
  await expect(page.getByText('Canceled.')).toBeVisible();
  await told;
  await page.reload();
  await expect(page.getByText('Canceled.')).toBeVisible();
  expect(await exercisesOf(request, account)).toEqual([]);
});

test('says that a file is no video', { tag: '@device' }, async ({ page, expectProblem }) => {
  // The small film beside the title may still be loading.
  expectProblem(/status of 416/);
  await recordSet(page, 'Notes');
  // Replaces the recorded clip in the browser's private file storage with plain text. This has to
  // happen between recording and sharing, so that the upload finds the changed file.
  await page.evaluate(async () => {
    let folder = await navigator.storage.getDirectory();
    // Goes down one folder at a time, and fails if the app has not made one of them.
    for (const name of ['device', 'documents', 'exercise-videos']) folder = await folder.getDirectoryHandle(name);
    for await (const file of folder.values()) {
      if (file.kind !== 'file') continue;
      const stream = await file.createWritable();
      await stream.write('Five sets of five');
      await stream.close();
    }
  });
  await share(page);
  await expect(page.getByText('This file is not a video that can be played.')).toBeVisible();
  await expect(button(page, 'Retry')).toBeVisible();
});

test(
  'the exercises lead to an upload that failed while its owner was elsewhere',
  { tag: '@device' },
  async ({ page, expectProblem }) => {
    expectProblem(/status of 413/);
    // The route answers in place of the service, so the upload fails without the video getting
    // there.
    await page.route(UPLOAD, (route) => route.fulfill({ status: 413, json: { detail: 'This video is too large.' } }));
    await recordSet(page, 'Row');
    await share(page);
    await page.goto('/workouts/exercises_tab');
    await expect(page.getByText('1 video could not be uploaded')).toBeVisible();
    // The refusal must be gone before Retry is pressed, or the new attempt would fail in the same
    // way.
    await page.unroute(UPLOAD);
    await page.getByText('1 video could not be uploaded').click();
    await button(page, 'Retry').click();
    await page.goBack();
    await expect(button(page, /^Row$/)).toBeVisible();
  },
);

test(
  'tries a refused upload again, also after its owner has signed out',
  { tag: '@device' },
  async ({ page, request, expectProblem }) => {
    expectProblem(/status of 413/);
    await page.route(UPLOAD, (route) => route.fulfill({ status: 413, json: { detail: 'This video is too large.' } }));
    await recordSet(page, 'Pull-up');
    await share(page);
    await expect(page.getByText('This video is too large.')).toBeVisible();
    await page.unroute(UPLOAD);
    await signOut(page);
    // Somebody else is signed in from here on, while the failed upload still belongs to the first
    // account.
    await signInByForm(page, 'ben');
    await page.goto('/uploads');
    await expect(page.getByText('Pull-up')).toBeVisible();
    // The other user sees the title of the upload, but no picture of it.
    await expect(shown(page.locator('img'))).toHaveCount(0);
    await button(page, 'Retry').click();
    await expect(page.getByText('Uploaded. Server processing may still be finishing.')).toBeVisible();
    // Asked with the first account's token: the exercise went to its owner, though ben pressed
    // Retry.
    expect(await exercisesOf(request, account)).toEqual(['Pull-up']);
  },
);
