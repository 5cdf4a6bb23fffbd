import { mkdir, readdir, rm } from 'node:fs/promises';
import { join, resolve } from 'node:path';

import compress from '@fastify/compress';
import cors from '@fastify/cors';
import etag from '@fastify/etag';
import multipart from '@fastify/multipart';
import fastify, { type FastifyError, type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';

import { findAreas, seedAreas } from './area';
import { followClocks } from './clock';
import { Data } from './data';
import { startMia } from './areas/messages/mia/mia';
import { setDemoPassword } from './areas/people/demoAccounts';
import { serveLegalPages } from './legalPages';
import { Refusal } from './refusal';
import { answerRepeatsOnce } from './repeats';
import { addTokens, requireSignIn, type Tokens } from './signIn';
import { allowSockets } from './sockets';
import { promiseNoMore } from './strict';
import { serveMedia, serveWebsite } from './website';

export interface ServiceSettings {
  /** Everything the service keeps lies in this folder. */
  dataDir: string;
  /** The built app; without it only the API and the media are served. */
  webDir?: string;
  /** Starts with new demo data in place of what is stored. */
  fresh?: boolean;
  accessTokenSeconds?: number;
  demoPassword?: string;
  /** Lets Mia of the demo community answer encrypted messages. */
  mia?: boolean;
  /** Promises no more than Kavel's own server. */
  strict?: boolean;
}

/** A name or number with a port, of which addresses in answers are made. */
const HOST = /^([\w.-]+|\[[\da-f:.]+\])(:\d+)?$/i;
/** Short enough to be renewed in passing many times a day, as on any real server. */
const ACCESS_TOKEN_SECONDS = 15 * 60;
export const DEMO_PASSWORD = 'kavel-demo';

/** The service without a port, as the tests use it. Requests wait until it is `ready`. */
export async function buildService(
  settings: ServiceSettings,
  ready = Promise.resolve(),
): Promise<{ app: FastifyInstance; data: Data; tokens: Tokens }> {
  const dataDir = resolve(settings.dataDir);
  const uploadDir = uploadDirOf(dataDir);
  await mkdir(join(uploadDir, 'exercises'), { recursive: true });
  const data = await Data.open(dataDir, settings.fresh);

  const app = fastify({ forceCloseConnections: true, frameworkErrors: answerProblem });
  app.setErrorHandler(answerProblem);
  // The first that is added runs last.
  app.addHook('onClose', () => data.close());
  acceptEmptyBodies(app);
  app.addHook('onRequest', async ({ host }) => {
    if (!HOST.test(host) || !URL.canParse(`http://${host}`))
      throw new Refusal(400, 'This service is not at that address.');
    await ready;
  });
  await app.register(cors, {
    // The app under development runs on a port of its own.
    origin: /^http:\/\/(localhost|127\.0\.0\.1)(:\d+)?$/,
    methods: ['GET', 'POST', 'PUT', 'PATCH', 'DELETE'],
    allowedHeaders: ['Authorization', 'Content-Type', 'Idempotency-Key', 'X-Time-Zone'],
    maxAge: 600,
  });
  await app.register(multipart);
  await allowSockets(app);
  const tokens = await addTokens(app, data, settings.accessTokenSeconds ?? ACCESS_TOKEN_SECONDS);

  const areas = await findAreas();
  const context = { data, dataDir, tokens, uploadDir };
  await seedAreas(areas, context);
  await setDemoPassword(data, settings.demoPassword ?? DEMO_PASSWORD);

  await app.register(async (api) => {
    requireSignIn(api, data, tokens);
    followClocks(api);
    if (settings.strict) promiseNoMore(api);
    answerRepeatsOnce(api, data);
    // Whoever has an answer can rely on it, even if the service is killed the moment after.
    api.addHook('onSend', () => data.save());
    // What a browser has already isn't sent again. Before the packing: an unchanged answer isn't even packed.
    await api.register(etag, { weak: true });
    await api.register(compress, { encodings: ['gzip', 'identity'] });
    for (const area of areas.values()) area.routes(api, context);
  });
  await serveMedia(app, uploadDir);
  serveLegalPages(app);
  await serveWebsite(app, settings.webDir && resolve(settings.webDir));
  return { app, data, tokens };
}

/** Port 0 takes a free one. */
export async function startService({
  port,
  ...settings
}: ServiceSettings & { port: number }): Promise<{ url: string; close(): Promise<void> }> {
  let open = () => {};
  const { app, data, tokens } = await buildService(settings, new Promise((resolve) => (open = resolve)));
  const url = await app.listen({ port, host: '127.0.0.1' }).catch(async (error: Error) => {
    await app.close();
    throw error;
  });
  // Only now: a start that fails, because the port is taken, must leave the stored data alone.
  await data.startSaving();
  if (settings.fresh) {
    await emptyFolder(uploadDirOf(settings.dataDir));
    for (const folder of ['mail', 'feedback']) {
      await rm(join(settings.dataDir, folder), { recursive: true, force: true });
    }
  }
  open();
  const endMia = settings.mia ? startMia({ app, data, tokens }) : undefined;
  return {
    url,
    async close() {
      endMia?.();
      await app.close();
    },
  };
}

const uploadDirOf = (dataDir: string) => join(dataDir, 'uploads');

async function emptyFolder(folder: string): Promise<void> {
  for (const name of await readdir(folder)) await rm(join(folder, name), { recursive: true, force: true });
}

/** The client names JSON as the type of every request, also of those that send nothing. */
function acceptEmptyBodies(app: FastifyInstance): void {
  const parseJson = app.getDefaultJsonParser('error', 'error');
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (request, body, done) => {
    if (body === '') done(null, undefined);
    else parseJson(request, body as string, done);
  });
}

/** A form without a boundary or with an endless one, or one that broke off. The library says so in words only. */
const UNREADABLE_FORM = /^(Multipart: |Unexpected end of |Malformed part header|The needle cannot )/;

/** Whatever goes wrong, the answer is `{ detail }` and tells nothing about the inside. */
function answerProblem(error: FastifyError | Refusal, request: FastifyRequest, reply: FastifyReply): void {
  const isUnreadable = UNREADABLE_FORM.test(error.message);
  const status = error.statusCode ?? (isUnreadable ? 400 : 500);
  if (error instanceof Refusal) {
    reply.code(status).send({ detail: error.message, ...error.more });
  } else if (status < 500) {
    reply.code(status).send({ detail: isUnreadable ? "This form can't be read." : error.message });
  } else {
    // Without what follows the "?": it can open a socket, or be what somebody looks for.
    console.error(`${request.method} ${request.url.split('?')[0]} failed:`, error);
    reply.code(500).send({ detail: 'The server made a mistake. Please try again.' });
  }
}
