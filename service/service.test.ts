/** @jest-environment node */
import { createHash } from 'node:crypto';
import { appendFile, cp, mkdir, readdir, readFile, rm, truncate, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import Database from 'libsql';

import { addDays, ownDay } from './clock';
import { DEMO_PASSWORD, startService, type ServiceSettings } from './service';
import { newDataDir, testService, type TestService } from './testService';

// Tests the service as a whole in three groups. The first starts it on a real port over a data
// folder and asks it with `fetch`, since restarts, crashes and damaged files are what matters
// there. The other two share one `testService` per group and mostly ask it without a network: one
// for the pages and scripts of the built app, one for odd, repeated or broken requests. Changes
// that a test makes to such a shared service or its files must be undone before the next one.
describe('what is stored', () => {
  let dataDir: string;
  beforeEach(async () => {
    dataDir = await newDataDir();
  });
  // Every service that was started stays in this list, even when its test has closed it, so
  // `close` must bear a second call.
  const started: { close(): Promise<void> }[] = [];
  afterEach(async () => {
    // Those of a test that failed.
    for (const service of started.splice(0)) await service.close();
    // Comes after the closing, as a running service still uses the files in there.
    await rm(dataDir, { recursive: true });
  });

  const start = async (settings: Partial<ServiceSettings> & { port?: number } = {}) => {
    // Port 0 lets the system choose a free one. `settings` comes last, so a test can put another
    // port or folder in place of these.
    const service = await startService({ port: 0, dataDir, ...settings });
    started.push(service);
    return service;
  };
  const signIn = async (url: string, password = DEMO_PASSWORD) => {
    const body = JSON.stringify({ username: 'ana', password });
    const headers = { 'content-type': 'application/json' };
    const answer = await fetch(`${url}/api/auth/token/`, { method: 'POST', headers, body });
    // After a refused sign-in `access` is undefined, and only `status` tells something.
    return { status: answer.status, access: ((await answer.json()) as { access: string }).access };
  };
  // Reads the profile, or changes it when there are `changes`. The status lies beside the fields
  // of the answer, so one `toMatchObject` can check both.
  const me = async (url: string, access: string, changes?: object) => {
    const headers = { 'content-type': 'application/json', authorization: `Bearer ${access}` };
    const method = changes ? 'PATCH' : 'GET';
    const answer = await fetch(`${url}/api/me/`, { method, headers, body: changes && JSON.stringify(changes) });
    return { status: answer.status, ...((await answer.json()) as { firstName?: string }) };
  };

  test('survives a restart, with the sessions; a fresh start ends both', async () => {
    let service = await start();
    const { access } = await signIn(service.url);
    await me(service.url, access, { firstName: 'Anita' });
    await service.close();

    service = await start();
    expect(await me(service.url, access)).toMatchObject({ status: 200, firstName: 'Anita' });
    await service.close();

    service = await start({ fresh: true });
    // The token was good until the fresh start, so 401 means that the session is gone, and "Ana"
    // below that the changed name is too.
    expect((await me(service.url, access)).status).toBe(401);
    expect(await me(service.url, (await signIn(service.url)).access)).toMatchObject({ firstName: 'Ana' });
    await service.close();
  });

  /** The same as it would be after the service was killed now. */
  const copyNow = async () => {
    const killed = await newDataDir();
    // The service isn't closed first: what it has answered must already be in the files, not just
    // in its memory.
    await cp(dataDir, killed, { recursive: true });
    return killed;
  };

  test('has whatever was answered, also when the service is killed while it writes', async () => {
    let service = await start();
    const { access } = await signIn(service.url);
    await me(service.url, access, { firstName: 'Anita' });
    const killed = await copyNow();
    await service.close();

    // Stands for a write that was cut short. SQLite's log ends for a reader at the first frame
    // that isn't whole, so what lies before it must still count.
    await appendFile(join(killed, 'data.db-wal'), 'half of a page');
    service = await start({ dataDir: killed });
    expect(await me(service.url, access)).toMatchObject({ status: 200, firstName: 'Anita' });
    await service.close();
    await rm(killed, { recursive: true });
  });

  test('is left alone by a start that finds the port taken', async () => {
    let service = await start();
    const { access } = await signIn(service.url);
    await me(service.url, access, { firstName: 'Anita' });
    await service.close();

    const other = await testService();
    // This service really listens, so that its port is taken for the next start.
    const port = Number(new URL(await other.app.listen({ port: 0, host: '127.0.0.1' })).port);
    // With `fresh` the start would throw the data away. It must fail on the port before it does
    // so, which the name "Anita" proves below.
    await expect(start({ port, fresh: true })).rejects.toMatchObject({ code: 'EADDRINUSE' });
    await other.stop();
    service = await start();
    expect(await me(service.url, access)).toMatchObject({ firstName: 'Anita' });
    await service.close();
  });

  test('belongs to one service at a time', async () => {
    const first = await start();
    const { access } = await signIn(first.url);
    // A fresh start is tried as well, because it would delete the data under the running service.
    // The first service must still be able to write after both attempts.
    for (const fresh of [false, true]) await expect(start({ fresh })).rejects.toThrow('Another service');
    expect((await me(first.url, access, { firstName: 'Anita' })).status).toBe(200);
    await first.close();
    const next = await start();
    expect(await me(next.url, access)).toMatchObject({ firstName: 'Anita' });
    await next.close();
  });

  test('is left alone by an older service', async () => {
    await (await start()).close();
    const database = () => new Database(join(dataDir, 'data.db'));
    // Pretends that a service with a far higher data version wrote the file.
    database().exec(`UPDATE about SET value = json_set(value, '$.version', 1000)`);
    await expect(start()).rejects.toThrow('A newer version');
    // Refusing is not enough: the records must still be there for the newer service.
    expect(database().prepare('SELECT count(*) AS count FROM records').get()).not.toEqual({ count: 0 });
  });

  // Each row names the file and how it is damaged. The flag `r+` writes over the first 1000 bytes
  // and leaves the rest, while a plain `writeFile` would replace the whole file. The third row has
  // no `data.db` at all, only a `data.jsonl` whose first line isn't whole JSON.
  test.each([
    ['the file is shortened', 'data.db', (file: string) => truncate(file, 100_000)],
    ['the file has lost its head', 'data.db', (file: string) => writeFile(file, 'x'.repeat(1000), { flag: 'r+' })],
    ['a former file begins in the middle', 'data.jsonl', (file: string) => writeFile(file, '"seeded":["people"]}\n')],
  ])('is set aside when %s', async (_, name, damage) => {
    // Only a start creates `data.db`. For the former file the folder has to stay without one.
    if (name === 'data.db') await (await start()).close();
    await damage(join(dataDir, name));
    // Read before the start, to show below that the file was set aside byte for byte.
    const damaged = await readFile(join(dataDir, name));
    const said = jest.spyOn(console, 'error').mockImplementation(() => {});
    const service = await start();
    expect((await signIn(service.url)).status).toBe(200);
    await service.close();

    const aside = (await readdir(dataDir)).find((file) => file.startsWith(`${name}.damaged`));
    expect((await readFile(join(dataDir, aside!))).equals(damaged)).toBe(true);
    // Whoever runs the service must learn the name under which the damaged file was kept.
    expect(said).toHaveBeenCalledWith(expect.stringContaining(aside!));
    said.mockRestore();
  });

  // The damage is done inside functions because `dataDir` has no value yet when this table is
  // built; `beforeEach` sets it later.
  test.each([
    ['the file is shortened', () => truncate(join(dataDir, 'data.db'), 100_000)],
    ['its log is shortened', () => truncate(join(dataDir, 'data.db-wal'), 5000)],
    ['both are deleted', () => Promise.all(['', '-wal'].map((end) => rm(join(dataDir, `data.db${end}`))))],
  ])('has whatever was answered, also when %s while the service runs', async (_, damage) => {
    const said = jest.spyOn(console, 'error').mockImplementation(() => {});
    const service = await start();
    const { access } = await signIn(service.url);
    await me(service.url, access, { firstName: 'Anita' });
    await damage();
    // The first request after the damage is a write, and it must succeed as if nothing had
    // happened. "Anita" was answered before the damage, so it has to outlast the loss of the
    // files.
    expect((await me(service.url, access, { lastName: 'Lopes' })).status).toBe(200);
    await me(service.url, access, { heightCm: 171 });
    const killed = await copyNow();
    await service.close();

    // Both ends count: the copy is what a kill would have left, and `dataDir` is what an orderly
    // close left.
    for (const folder of [killed, dataDir]) {
      const next = await start({ dataDir: folder });
      const changes = { firstName: 'Anita', lastName: 'Lopes', heightCm: 171 };
      expect(await me(next.url, access)).toMatchObject(changes);
      await next.close();
    }
    await rm(killed, { recursive: true });
    // One message for the damage, and none from the two later starts, which must find files in
    // good order.
    expect(said).toHaveBeenCalledTimes(1);
    said.mockRestore();
  });

  test('opens with the demo password of the latest start', async () => {
    await (await start()).close();
    // The data exist already from the first start, so the password must be renewed in them and not
    // only set when they are created.
    const service = await start({ demoPassword: 'another one' });
    expect((await signIn(service.url)).status).toBe(401);
    expect((await signIn(service.url, 'another one')).status).toBe(200);
    await service.close();
  });
});

describe('the built app', () => {
  let webDir: string;
  let service: TestService;
  beforeAll(async () => {
    webDir = await newDataDir();
    await mkdir(join(webDir, '_expo/static'), { recursive: true });
    await writeFile(join(webDir, 'index.html'), '<title>Trenix</title>');
    await writeFile(join(webDir, '_expo/static/app.js'), 'run()');
    // Not really gzip: the word shows which of the two files was sent.
    await writeFile(join(webDir, '_expo/static/app.js.gz'), 'packed');
    service = await testService({ webDir });
  });
  afterAll(async () => {
    await service.stop();
    await rm(webDir, { recursive: true });
  });

  // None of these paths is a file, so each gets the start page, for the app to find its own way.
  // `/apidocs` begins like `/api` but isn't below it, and a mere comparison of the first letters
  // would get it wrong.
  test.each(['/', '/messages/7?from=push', '/users/ana', '/apidocs'])('opens at %s', async (path) => {
    expect(await service.ask(`GET ${path}`)).toMatchObject({
      status: 200,
      body: '<title>Trenix</title>',
      headers: { 'cache-control': 'no-cache', 'content-type': 'text/html; charset=utf-8' },
    });
  });

  test.each(['/terms', '/privacy'])('leaves %s to a page of its own', async (path) => {
    expect((await service.ask(`GET ${path}`)).body).toContain('<h1>');
  });

  test('runs no scripts but its own', async () => {
    // The script holds `\r\n`, but the hash below is taken over `\n`: browsers turn line ends into
    // `\n` while they read HTML, and hash what results.
    await writeFile(join(webDir, 'index.html'), '<title>Trenix</title><script>begin()\r\n</script>');
    const { headers } = await service.ask('GET /home');
    // Puts back the page that the other tests of this group compare with.
    await writeFile(join(webDir, 'index.html'), '<title>Trenix</title>');
    const hash = createHash('sha256').update('begin()\n').digest('base64');
    const scripts = /script-src ([^;]+)/.exec(String(headers['content-security-policy']))?.[1];
    expect(scripts).toBe(`'self' 'wasm-unsafe-eval' 'sha256-${hash}'`);
  });

  // An unknown address below these paths must give an error as JSON and not the start page, which
  // a caller would take for data or a script. In the last one `%2e%2e` is an encoded `..`, which
  // would lead out of the folder of the demo pictures.
  test.each(['/api/nothing/', '/media/nothing.jpg', '/_expo/static/old.js', '/media/demo/%2e%2e/people.ts'])(
    'is not what %s gives',
    async (path) => {
      const answer = await service.ask(`GET ${path}`);
      // Leaves open whether the answer is 403 or 404.
      expect(answer.status).toBeGreaterThanOrEqual(403);
      expect(answer.body).toEqual({ detail: expect.any(String) });
    },
  );

  test('comes packed to those who can unpack it, and is kept by the browser', async () => {
    const url = '/_expo/static/app.js';
    const packed = await service.app.inject({ url, headers: { 'accept-encoding': 'gzip, deflate, br' } });
    expect(packed.body).toBe('packed');
    expect(packed.headers).toMatchObject({
      'content-encoding': 'gzip',
      'content-type': expect.stringContaining('javascript'),
      'cache-control': expect.stringContaining('immutable'),
    });
    // Without `accept-encoding` the plain file has to come, though a packed one lies beside it.
    expect((await service.app.inject({ url })).body).toBe('run()');
  });
});

/**
 * The head of a form's file, with the boundary `x`. The empty line at its end is where the content
 * begins.
 */
const FILE_HEAD = '--x\r\nContent-Disposition: form-data; name="avatar"; filename="a.jpg"\r\n\r\n';

describe('requests', () => {
  let service: TestService;
  beforeAll(async () => {
    service = await testService();
  });
  afterAll(() => service.stop());

  // The second value is the header that is expected in the answer; undefined means that there is
  // none, and browsers then keep the answer from the page.
  test.each([
    ['http://localhost:8081', 'http://localhost:8081'],
    ['https://elsewhere.example', undefined],
  ])('may come from a page at %s: %s', async (origin, allowed) => {
    // What a browser asks before it sends a PATCH to another origin.
    const preflight = { origin, 'access-control-request-method': 'PATCH' };
    const asked = await service.app.inject({ method: 'OPTIONS', url: '/api/me/', headers: preflight });
    const picture = await service.app.inject({ url: '/media/demo/people/ana.jpg', headers: { origin } });
    expect([asked, picture].map((answer) => answer.headers['access-control-allow-origin'])).toEqual([allowed, allowed]);
  });

  // Two million letters for the size, `%zz` because it is no valid percent code, and a date that
  // is well formed but far off.
  test.each([
    ['a body that is too large', 'PATCH /api/me/', { firstName: 'x'.repeat(2e6) }, 413],
    ['an address that is no text', 'GET /api/users/%zz/', undefined, 400],
    ['a day in another age', 'GET /api/running/plan/?date=9999-12-31', undefined, 400],
  ] as const)('with %s are refused', async (_, request, body, status) => {
    const ana = await service.askAs('ana');
    expect(await ana(request, body)).toMatchObject({ status, body: { detail: expect.any(String) } });
  });

  test.each([
    ['has no boundary', 'multipart/form-data', '--x\r\n'],
    ['has an endless boundary', `multipart/form-data; boundary=${'x'.repeat(300)}`, '--x\r\n'],
    ['breaks off in a head', 'multipart/form-data; boundary=x', '--x\r\nContent-Dis'],
    ['breaks off in a file', 'multipart/form-data; boundary=x', `${FILE_HEAD}abc`],
    ['breaks off as JSON', 'application/json', '{"a":'],
  ])('whose body %s are refused', async (_, type, payload) => {
    // Signed in, so that the refusal can only come from the body.
    const { access } = await service.signIn('ana');
    const headers = { authorization: `Bearer ${access}`, 'content-type': type };
    const answer = await service.app.inject({ method: 'POST', url: '/api/me/avatar/', headers, payload });
    expect(answer.statusCode).toBe(400);
    expect(answer.json()).toEqual({ detail: expect.any(String) });
  });

  // A space, a path, an open bracket and a port above 65535. `addressAt` puts the host into a URL,
  // and with "kavel.example/path" that would even succeed, so a failing `new URL` alone can't be
  // what refuses it.
  test.each(['a b', 'kavel.example/path', '[::1', 'a:99999999'])(
    'that come to the address "%s" are refused',
    async (host) => {
      const answer = await service.app.inject({ url: '/api/feed/media/', headers: { host } });
      expect(answer.statusCode).toBe(400);
    },
  );

  test('that are repeated with the same key are done once', async () => {
    const ana = await service.signIn('ana');
    // Asks for packed answers on purpose: `answerRepeatsOnce` keeps a body only while it is still
    // a string, so it has to come before the packing.
    const create = (key: string, token = ana.access) =>
      service.app.inject({
        method: 'POST',
        url: '/api/workouts/',
        headers: { authorization: `Bearer ${token}`, 'idempotency-key': key, 'accept-encoding': 'gzip' },
        body: { title: 'Once' },
      });
    // Sent together, one has to wait in the `preHandler` until the other has its answer. The third
    // comes when that answer is long stored, so both ways to a repeat are tried.
    const [first, again] = await Promise.all([create('same-key'), create('same-key')]);
    const later = await create('same-key');
    expect(first.statusCode).toBe(201);
    expect([again, later].map((answer) => answer.json())).toEqual([first.json(), first.json()]);
    // The name of an answer holds the visitor, the address and the key. So another key from Ana
    // and the same key from Ben each make a new workout, which gives three ids with the first.
    const others = await Promise.all([create('another-key'), create('same-key', (await service.signIn('ben')).access)]);
    expect(new Set([first, ...others].map((answer) => answer.json().id)).size).toBe(3);
  });

  test('that name no day mean that of their time zone', async () => {
    const { access } = await service.signIn('ana');
    const weighIn = async (timeZone: string) => {
      const ana = service.askWith(access, { 'x-time-zone': timeZone });
      return (await ana('POST /api/nutrition/weight/', { weight_kg: 61 })).body.date;
    };
    // It is always the next day in the second one.
    const [west, east] = [await weighIn('Etc/GMT+12'), await weighIn('Etc/GMT-12')];
    expect(addDays(west, 1)).toBe(east);
    // An unknown zone isn't refused, but counts as if none had been named.
    expect(await weighIn('Nowhere/At_All')).toBe(ownDay());
  });

  test('that break the service say nothing about its inside', async () => {
    const said = jest.spyOn(console, 'error').mockImplementation(() => {});
    const ana = await service.askAs('ana');
    // Comes after the sign-in, which may need the tables itself.
    jest.spyOn(service.data, 'table').mockImplementation(() => {
      throw new Error('secret path');
    });
    const answer = await ana('GET /api/me/');
    // Before the expectations, so that one that fails doesn't leave the shared service broken.
    jest.restoreAllMocks();
    expect(answer.status).toBe(500);
    expect(JSON.stringify(answer.body)).not.toContain('secret');
    said.mockRestore();
  });
});
