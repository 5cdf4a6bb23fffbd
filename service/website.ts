import { join } from 'node:path';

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

/** The built app. Its own addresses (/home, /messages/7) are no files: they all get its one page. */
export async function serveWebsite(app: FastifyInstance, webDir: string | undefined): Promise<void> {
  if (webDir) {
    await app.register(fastifyStatic, {
      root: webDir,
      preCompressed: true,
      cacheControl: false,
      setHeaders: (reply, path) => {
        reply.header('cache-control', HASHED.test(path) ? ONE_YEAR : 'no-cache');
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
