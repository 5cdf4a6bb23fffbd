import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { basename, join } from 'node:path';

import fastifyStatic from '@fastify/static';
import type { FastifyInstance } from 'fastify';

const ONE_YEAR = 'public, max-age=31536000, immutable';
/** The build puts a hash of their content into the names of these files. */
const HASHED = /\/_expo\/static\/|\/assets\/.*\.[0-9a-f]{32}\./;

/** Pictures and films. They are fetched without a sign-in, also by an app that runs on another port. */
export async function serveMedia(app: FastifyInstance, uploadDir: string): Promise<void> {
  const demoDir = join(__dirname, 'demo', 'media');
  const folders = {
    '/media/demo/': demoDir,
    '/media/uploads/': uploadDir,
    // Streams also lie here, since the app reads from their address which exercise they belong to.
    '/api/exercises/:id/hls/': [join(demoDir, 'exercises'), join(uploadDir, 'exercises')],
  };
  for (const [prefix, root] of Object.entries(folders)) {
    await app.register(fastifyStatic, {
      root,
      prefix,
      decorateReply: false,
      index: false,
      cacheControl: false,
      setHeaders: (reply, path) => {
        // An upload never changes: a new one has a new name.
        reply.header('cache-control', path.startsWith(uploadDir) ? ONE_YEAR : 'public, max-age=3600');
        reply.header('cross-origin-resource-policy', 'cross-origin');
        reply.header('x-content-type-options', 'nosniff');
      },
    });
  }
}

/**
 * What the app's page may run and load. Scripts are those of the build and nothing else: the few that stand in the page
 * are known by their hashes. Data may come from anywhere, since a build can name another server, map or forecast.
 */
function policyOf(page: string): string {
  // A browser reads every line's end as "\n" before it compares, and Git for Windows writes another one.
  const inline = [...page.replaceAll('\r\n', '\n').matchAll(/<script>([^]*?)<\/script>/g)].map(([, code]) => code!);
  const hashes = inline.map((code) => `'sha256-${createHash('sha256').update(code).digest('base64')}'`);
  return [
    "default-src 'self'",
    ["script-src 'self' 'wasm-unsafe-eval'", ...hashes].join(' '),
    // The map starts its worker from a blob.
    "worker-src 'self' blob:",
    "style-src 'self' 'unsafe-inline'",
    "font-src 'self' data:",
    ...['connect', 'img', 'media'].map((kind) => `${kind}-src * data: blob:`),
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'self'",
    "frame-ancestors 'self'",
  ].join('; ');
}

/** The built app. Its own addresses (/home, /messages/7) are no files: they all get its one page. */
export async function serveWebsite(app: FastifyInstance, webDir: string | undefined): Promise<void> {
  if (webDir) {
    await app.register(fastifyStatic, {
      root: webDir,
      preCompressed: true,
      cacheControl: false,
      setHeaders: (reply, path) => {
        reply.header('cache-control', HASHED.test(path) ? ONE_YEAR : 'no-cache');
        // Read each time: the app may have been built anew meanwhile.
        if (!basename(path).startsWith('index.html')) return;
        reply.header('content-security-policy', policyOf(readFileSync(join(webDir, 'index.html'), 'utf8')));
      },
    });
  }
  app.setNotFoundHandler(async (request, reply) => {
    const isPage = request.method === 'GET' && !/^\/(api|media|_expo|assets)(\/|$|\?)/.test(request.url);
    return isPage && webDir
      ? reply.sendFile('index.html')
      : reply.code(404).send({ detail: 'There is nothing at this address.' });
  });
}
