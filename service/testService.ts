import { spawnSync } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import type { InjectOptions } from 'fastify';

import { momentOn } from './clock';
import { buildService, DEMO_PASSWORD, type ServiceSettings } from './service';

export const newDataDir = () => mkdtemp(join(tmpdir(), 'kavel-service-'));

const hasFfmpeg = spawnSync(process.env.FFMPEG_PATH || 'ffmpeg', ['-version']).status === 0;
export const testWithFfmpeg = (name: string, run: () => Promise<void>) =>
  hasFfmpeg ? test(name, run) : test.skip(`${name}: skipped, since ffmpeg is missing`, run);

/** How many milliseconds of processor time some work takes: on a busy machine the clock says nothing. */
export async function costOf(work: () => unknown): Promise<number> {
  const before = process.cpuUsage();
  await work();
  const { system, user } = process.cpuUsage(before);
  return (system + user) / 1000;
}

/** Everything but the date goes on as usual. */
const RUNNING = [
  ...(['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'setImmediate', 'clearImmediate'] as const),
  ...(['nextTick', 'queueMicrotask', 'hrtime', 'performance'] as const),
];

/** From now on this is today; `jest.useRealTimers()` ends it. */
export const itIs = (day: string) => jest.useFakeTimers({ now: momentOn(day, 12 * 60), doNotFake: [...RUNNING] });

/** A service of one's own for a test file, with the demo community and without a port. */
export async function testService(settings: Partial<ServiceSettings> = {}) {
  const { dataDir = await newDataDir() } = settings;
  const { app, data, tokens } = await buildService({ ...settings, dataDir });

  /** Sends requests with one token: `await ask('PATCH /api/me/', { city: 'Porto' })`. */
  const askWith =
    (token?: string, more: Record<string, string> = {}) =>
    async (request: `${string} ${string}`, body?: InjectOptions['body']) => {
      const [method, url] = request.split(' ') as [InjectOptions['method'], string];
      const authorization = token === undefined ? {} : { authorization: `Bearer ${token}` };
      const isForm = body instanceof FormData;
      const answer = await app.inject({
        method,
        url,
        body,
        headers: { ...authorization, ...more, ...(isForm ? {} : { 'content-type': 'application/json' }) },
      });
      const isJson = String(answer.headers['content-type']).startsWith('application/json');
      return { status: answer.statusCode, headers: answer.headers, body: isJson ? answer.json() : answer.body };
    };
  const signIn = async (username: string): Promise<{ access: string; refresh: string }> => {
    const answer = await askWith()('POST /api/auth/token/', { username, password: DEMO_PASSWORD });
    if (answer.status !== 200) throw new Error(`${username} can't sign in: ${answer.status}`);
    return answer.body;
  };

  return {
    app,
    data,
    dataDir,
    tokens,
    askWith,
    signIn,
    ask: askWith(),
    askAs: async (username: string) => askWith((await signIn(username)).access),
    stop: async () => {
      await app.close();
      await rm(dataDir, { recursive: true });
    },
  };
}

export type TestService = Awaited<ReturnType<typeof testService>>;
