/** @jest-environment node */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { runInNewContext } from 'node:vm';

type Listener = (event: object) => void;

it('shows the kept build for a while when the newest has come without its files', async () => {
  const listeners: Record<string, Listener> = {};
  let now = 1_000_000;
  runInNewContext(readFileSync(join(__dirname, '../../../public/sw.js'), 'utf8'), {
    self: {
      location: { origin: 'http://kavel.test' },
      addEventListener: (type: string, listener: Listener) => (listeners[type] = listener),
    },
    caches: { match: async (file: string) => new Response(file === '/version' ? '1' : 'kept') },
    fetch: async () => new Response('newest'),
    setTimeout: () => {},
    Date: { now: () => now },
    Response,
    URL,
  });
  const open = async () => {
    let page: Promise<Response> | undefined;
    const request = { url: 'http://kavel.test/home', method: 'GET', mode: 'navigate' };
    listeners.fetch!({ request, respondWith: (answer: Promise<Response>) => (page = answer) });
    return (await page)?.text();
  };
  expect(await open()).toBe('newest');
  listeners.message!({ data: { type: 'broke-off' } });
  expect(await open()).toBe('kept');
  now += 60_000;
  expect(await open()).toBe('newest');
});
