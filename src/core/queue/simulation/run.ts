import type { ViewerScope } from '../../viewer';
import { openApp, type App } from './app';
import { createDevice } from './device';
import { createServer, type Trouble } from './server';
import { createRandom, createTime } from './time';
import { createUser } from './user';

const VIEWERS: ViewerScope[] = ['user:1', 'user:2'];
const TROUBLES: Trouble[] = ['none', 'silence', 'lostAnswers', 'hanging', 'busy', 'sessionEnded'];

/** A random story of somebody, their device and the server. Gives what is wrong in the end. */
export async function runStory(seed: number, log: (line: string) => void = () => {}): Promise<string[]> {
  const random = createRandom(seed);
  const time = createTime(log);
  const device = createDevice(time, random);
  const server = createServer(time, random);
  const user = createUser({ time, server, device });
  const open = () => openApp({ time, device, server });
  let apps: App[] = [];

  /** The tab in which it happens goes on; the others start again. */
  async function signIn(viewer: ViewerScope): Promise<void> {
    const [first, ...others] = apps;
    server.session = viewer;
    void first!.follow(viewer);
    await time.pass(random.between(0, 20));
    others.forEach(user.close);
    apps = [first!, ...others.map(open)];
  }

  const steps: Record<string, [weight: number, step: (app: App) => unknown]> = {
    like: [8, (app) => user.like(app, random.pick(['like 1', 'like 2']))],
    'like twice': [2, (app) => [user.like(app, 'like 1'), user.like(app, 'like 1')]],
    water: [3, (app) => user.write(app, 'water 1')],
    post: [3, (app) => user.post(app)],
    unpost: [2, (app) => void user.unpost(app)],
    'lose or find the connection': [
      3,
      () => {
        device.isOnline = !device.isOnline;
        if (device.isOnline) apps.forEach((app) => void app.outbox.resume());
      },
    ],
    trouble: [4, () => time.log((server.trouble = random.pick(TROUBLES)))],
    'no trouble': [2, () => (server.trouble = 'none')],
    storage: [2, () => time.log((device.storage = random.pick(['works', 'works', 'fails', 'hangs'])))],
    restart: [2, (app) => (user.close(app), (apps = apps.map((other) => (other === app ? open() : other))))],
    'open or close a tab': [
      1,
      (app) =>
        apps.length > 1 ? (user.close(app), (apps = apps.filter((other) => other !== app))) : apps.push(open()),
    ],
    'confirm the session': [2, (app) => void app.follow(app.viewer())],
    'change the account': [1, () => signIn(random.pick([...VIEWERS, 'anonymous']))],
    wait: [6, () => time.pass(random.between(100, 60_000))],
  };
  const names = Object.entries(steps).flatMap(([name, [weight]]) => Array<string>(weight).fill(name));

  server.session = 'user:1';
  apps.push(open());
  for (let count = random.between(3, 40); count > 0; count--) {
    const name = random.pick(names);
    const app = random.pick(apps);
    time.log(`${name} in tab ${apps.indexOf(app)} of ${app.viewer()}`);
    // Nobody writes before they have signed in.
    if (app.viewer() !== 'anonymous' || !['like', 'like twice', 'water', 'post'].includes(name)) {
      await steps[name]![1](app);
    }
    await time.pass(random.pick([3, 10, 300]));
  }

  Object.assign(server, { trouble: 'none' });
  Object.assign(device, { storage: 'works', isOnline: true });
  const problems = server.problems;
  for (const viewer of user.viewers()) {
    await signIn(viewer);
    await time.pass(200_000);
    // As the app does every few minutes, for what met an ended session just before.
    void apps[0]!.follow(viewer);
    await time.pass(200_000);
    const left = apps[0]!.state().entries.length;
    if (left > 0) problems.push(`${left} actions of ${viewer} still wait`);
  }
  return [...problems, ...user.complaints()];
}
