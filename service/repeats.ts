import type { FastifyInstance, FastifyRequest } from 'fastify';

import { now } from './clock';
import type { Data } from './data';
import { Refusal } from './refusal';
import { defineTable } from './table';

declare module 'fastify' {
  interface FastifyContextConfig {
    /** What a repeated create is answered with, made from the first answer. */
    repeated?(answer: object): object;
  }
}

interface GivenAnswer {
  id: string;
  /** Whose request it was, and the key that they gave it. */
  request: string;
  status: number;
  body: string;
  createdAt: string;
}

const givenAnswers = defineTable<GivenAnswer>('givenAnswers', String);
const KEPT_MS = 24 * 60 * 60 * 1000;

function nameOf({ headers, method, url, visitor }: FastifyRequest): string | undefined {
  const key = headers['idempotency-key'];
  if (key === undefined || method !== 'POST' || !visitor) return undefined;
  if (typeof key !== 'string' || !/^[\w.:-]{8,200}$/.test(key)) throw new Refusal(400, 'This key can not be used.');
  return `${visitor.id} ${url} ${key}`;
}

/**
 * Whoever heard no answer asks again with the same `Idempotency-Key`, and gets the first answer instead of a second
 * record. Add it after the sign-in and before anything that packs the answers.
 */
export function answerRepeatsOnce(app: FastifyInstance, data: Data): void {
  const answers = data.table(givenAnswers);
  const running = new Map<string, Promise<void>>();
  const ends = new WeakMap<FastifyRequest, () => void>();

  app.addHook('preHandler', async (request, reply) => {
    const name = nameOf(request);
    if (name === undefined) return;
    while (running.has(name)) await running.get(name);
    const known = answers.find((answer) => answer.request === name);
    if (known) {
      const { repeated = (answer: object) => answer } = request.routeOptions.config;
      const body = known.body ? repeated(JSON.parse(known.body) as object) : null;
      return reply.code(known.status).send(body);
    }
    const end = () => {
      running.delete(name);
      resolve();
    };
    let resolve = () => {};
    running.set(name, new Promise<void>((done) => (resolve = done)));
    ends.set(request, end);
  });

  app.addHook('onSend', async (request, reply, payload) => {
    const end = ends.get(request);
    if (!end) return;
    if (reply.statusCode < 300) {
      const oldest = new Date(Date.now() - KEPT_MS).toISOString();
      for (const { id, createdAt } of answers.all()) if (createdAt < oldest) answers.remove(id);
      const body = typeof payload === 'string' ? payload : '';
      answers.insert({ request: nameOf(request)!, status: reply.statusCode, body, createdAt: now() });
    }
    end();
  });
}
