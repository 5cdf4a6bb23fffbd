/*
 * Plays a story of random steps drawn from a seed, then takes the troubles away and looks at what
 * is left. Each step picks an awake tab: if its viewer is signed in, about half of the steps write
 * something, and the rest disturb the connection, storage, session or tabs. `apps` holds the awake
 * tabs and `asleep` the others, and a step has to leave at least one awake for the next. In the
 * end the user's viewers sign in one after another and get time to send; an empty result means
 * that nothing went wrong.
 */
import type { ViewerScope } from '../../session/viewer';
import { isGivenUp } from '../rules';
import { SEND_LIMIT_MS } from '../sender';
import { openApp, type App } from './app';
import { createDevice } from './device';
import { createServer, type Trouble } from './server';
import { createRandom, createTime } from './time';
import { createUser } from './user';

const VIEWERS: ViewerScope[] = ['user:1', 'user:2', 'anonymous'];
const TROUBLES: Trouble[] = ['none', 'silence', 'lostAnswers', 'hanging', 'busy', 'sessionEnded'];
const MOST_TABS = 3;

/** A random story of somebody, their device and the server. Gives what is wrong in the end. */
export async function runStory(seed: number, log: (line: string) => void = () => {}): Promise<string[]> {
  const random = createRandom(seed);
  const time = createTime(log);
  const device = createDevice(time, random);
  const server = createServer(time, random);
  const user = createUser({ time, server, device });
  const open = () => openApp({ time, device, server });
  server.session = 'user:1';
  let apps: App[] = [open()];
  let asleep: App[] = [];

  function close(app: App): void {
    // Of several tabs only the leading one knows what the device has.
    user.close(app, apps.length === 1 && random.chance(0.7));
    apps = apps.filter((other) => other !== app);
  }

  /** It was out of sight for so long that the device has all that it knows. */
  function sleep(app: App): void {
    if (!device.hasStoredAll(app.viewer()) || user.unansweredIn([app]) > 0) return;
    app.sleep();
    apps = apps.filter((other) => other !== app);
    asleep.push(app);
  }

  function wake(): void {
    for (const app of asleep) app.wake();
    apps.push(...asleep);
    asleep = [];
  }

  /** The tab in which it happens goes on; the others start again. */
  async function signIn(app: App, viewer: ViewerScope): Promise<void> {
    // Sleeping tabs are woken first, so that they too are closed and opened again under the new
    // viewer.
    wake();
    const others = apps.filter((other) => other !== app);
    server.session = viewer;
    void app.follow(viewer);
    // For up to 20 ms the others live on with the old viewer while this tab has already moved on.
    await time.pass(random.between(0, 20));
    others.forEach(close);
    apps.push(...others.map(open));
  }

  function changeConnection(isOnline: boolean): void {
    device.isOnline = isOnline;
    if (isOnline) for (const app of apps) void app.outbox.resume();
  }

  /** Nobody writes before they have signed in. */
  const writing: Record<string, (app: App) => unknown> = {
    like: (app) => user.like(app, random.pick(['like 1', 'like 2'])),
    'like and think again': (app) => [user.like(app, 'like 1'), user.like(app, 'like 1')],
    'drink water': (app) => user.write(app, 'water 1'),
    'photograph the glass': (app) => user.photograph(app, 'water 1'),
    post: (app) => user.post(app),
    'delete a waiting post': (app) => void user.unpost(app),
  };
  const happening: Record<string, (app: App) => unknown> = {
    'connection lost or back': () => changeConnection(!device.isOnline),
    trouble: () => time.log((server.trouble = random.pick(TROUBLES))),
    'no trouble': () => (server.trouble = 'none'),
    storage: () => time.log((device.storage = random.pick(['works', 'works', 'fails', 'hangs']))),
    // Closing comes first, or a single tab would count as one of two in `close`.
    restart: (app) => [close(app), apps.push(open())],
    'another tab': () => apps.length < MOST_TABS && apps.push(open()),
    'close a tab': (app) => apps.length > 1 && close(app),
    'a tab falls asleep': (app) => apps.length > 1 && sleep(app),
    'the only tab sleeps for a while': async (app) => {
      // `apps` is empty while the only tab sleeps, so the step itself waits and wakes it before
      // another tab is picked.
      if (apps.length > 1) return;
      sleep(app);
      await time.pass(random.between(100, 60_000));
      wake();
    },
    'all tabs are awake': wake,
    'session confirmed': (app) => void app.follow(app.viewer()),
    'another account': (app) => random.chance(0.5) && signIn(app, random.pick(VIEWERS)),
    wait: () => time.pass(random.between(100, 60_000)),
    'wait again': () => time.pass(random.between(100, 60_000)),
  };

  for (let count = random.between(3, 40); count > 0; count--) {
    const app = random.pick(apps);
    const steps = app.viewer() !== 'anonymous' && random.chance(0.5) ? writing : happening;
    const name = random.pick(Object.keys(steps));
    time.log(`${name}, in tab ${apps.indexOf(app)} of ${app.viewer()}`);
    await steps[name]!(app);
    // A storage operation takes 0 to 8 ms, so a gap of 3 can put the next step in the middle of
    // one.
    await time.pass(random.pick([3, 10, 300]));
  }

  // The order matters: the tabs are awake and the faults are gone before the connection returns
  // and makes them resume.
  wake();
  server.trouble = 'none';
  device.storage = 'works';
  changeConnection(true);
  await time.pass(30_000);
  const problems = server.problems;
  const unanswered = user.unansweredIn(apps);
  if (unanswered > 0) problems.push(`${unanswered} actions are neither safe nor lost`);
  for (const viewer of user.viewers()) {
    const [app] = apps;
    await signIn(app!, viewer);
    // At 1_280_000 ms this outlasts a file send that hangs until its limit of 1_200_000.
    await time.pass(SEND_LIMIT_MS.files + 80_000);
    // As the session does every few minutes: for what met its end just before.
    void app!.follow(viewer);
    // The waits after 1 to 7 attempts are 1, 2, 4, 8, 16, 30 and 30 seconds, 91 in all, which fits
    // into these 200.
    await time.pass(200_000);
    // A refused post that was given up stays in the list for the person and isn't counted.
    const left = app!.state().entries.filter((entry) => !isGivenUp(entry)).length;
    if (left > 0) problems.push(`${left} actions of ${viewer} still wait`);
  }
  return [...problems, ...user.complaints()];
}
