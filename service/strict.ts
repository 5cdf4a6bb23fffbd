import { randomUUID } from 'node:crypto';

import type { FastifyInstance, FastifyRequest } from 'fastify';

/** What only this service has. Kavel's own server answers 404 there. */
const EXTRAS = ['GET /api/running/posts/:id/', 'GET /api/running/runs/:id/', 'GET /api/workout-sessions/'];
/** Queries that make an answer smaller: how many past sessions, and how much of a run's way. */
const WISHES = ['past', 'route'];
/** Answers say these as well, in either style, and so do frames of the messages' socket. */
const SAID_EXTRA = ['devicesLowOnKeys', 'doneSets', 'isTimed', 'nightBeforeMin', 'sectionName', 'standing'];
/** Signed or sealed, or no part of Kavel's server: these stay as they are. */
const AS_THEY_ARE = /^\/api\/(auth|messages|demo)\//;
/** Here keys may come in snake_case as well, and a list of a record's own may be missing. */
const IN_ANY_FORM = new RegExp(
  // An exercise's history is the one exception.
  `^(?!.*/history/)/api/(${[
    '(comments|exercises|feed/media|me|notifications|users|workouts|workout-sessions|workout-session-sets)/',
    'nutrition/(meals|recipes|saved-meals|slots|templates|weight)/',
    'running/runs/$',
  ].join('|')})`,
);

/** As JavaScript writes it; others write more digits, and the zone in figures. */
const TIME = /^(\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d)(\.\d{3})Z$/;

type Json = string | number | boolean | null | Json[] | { [key: string]: Json };

const isId = (key: string) => /^id$|(_id|Id)$/.test(key);
const inOtherStyle = (key: string) =>
  key.includes('_')
    ? key.replace(/_([a-z\d])/g, (_, letter: string) => letter.toUpperCase())
    : key.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);

/** An id that is a number comes as a text, and one that is a text of digits as a number. */
function idOfOtherType(id: Json): Json {
  if (typeof id === 'number') return String(id);
  return typeof id === 'string' && /^[1-9]\d{0,14}$/.test(id) ? Number(id) : id;
}

const withoutExtras = (value: { [key: string]: Json }) =>
  Object.entries(value).filter(([key]) => !SAID_EXTRA.includes(key) && !SAID_EXTRA.includes(inOtherStyle(key)));

function rewritten(value: Json, inAnyForm: boolean): Json {
  if (Array.isArray(value)) return value.map((one) => rewritten(one, inAnyForm));
  if (typeof value === 'number') return Number.isInteger(value) ? value : String(value);
  if (typeof value === 'string') return value.replace(TIME, '$1$2000+00:00');
  if (typeof value !== 'object' || value === null) return value;
  const members = withoutExtras(value).map(([key, content]): [string, Json] => {
    if (isId(key)) return [key, idOfOtherType(content)];
    // What a notification leads to: a number there is no id.
    if (key === 'data') return [key, content];
    // The list of a page is always there.
    const isNone = inAnyForm && Array.isArray(content) && content.length === 0 && key !== 'results';
    return [key, isNone ? null : rewritten(content, inAnyForm)];
  });
  return Object.fromEntries(inAnyForm ? members.map(([key, content]) => [inOtherStyle(key), content]) : members);
}

/** `"weightKg" must be …` belongs to that field, everything else to none. */
function byField({ detail }: { detail: string }): Json {
  const [, field = 'non_field_errors'] = /^"(\w+)" /.exec(detail) ?? [];
  return { [field]: [detail] };
}

/**
 * The phone's own name for what it sends, in a JSON body and in a form, where it is another one each time; and when that
 * happened.
 */
function forgetExtras(request: FastifyRequest): void {
  const body = Object(request.body) as { clientId?: string; happened_at?: string };
  delete body.clientId;
  delete body.happened_at;
  const parts = request.parts.bind(request);
  request.parts = async function* partsWithout(options) {
    for await (const part of parts(options)) {
      if (part.type === 'field' && part.fieldname === 'clientId') part.value = randomUUID();
      yield part;
    }
  };
}

/** Kavel's own server only knows the session of its own day, until one is completed. */
function forgetSessionDay({ method, url, body }: FastifyRequest): void {
  const wanted = Object(body) as { date?: string; complete?: boolean };
  if (method === 'POST' && url === '/api/workout-sessions/' && !wanted.complete) delete wanted.date;
}

/** Of the days in a coach's schedule nobody has agreed how they are written. */
const asksForDays = (url: string, query: object) =>
  url === '/api/coaching/sessions/' && ['from', 'to'].find((name) => name in query);

/** Frames go out as they are, but for what only this service says. */
function sayNoMore(api: FastifyInstance): void {
  api.websocketServer.on('connection', (socket: { send(text: string): void }) => {
    const send = socket.send.bind(socket);
    socket.send = (text) => send(JSON.stringify(Object.fromEntries(withoutExtras(JSON.parse(text)))));
  });
}

/**
 * With `STRICT=on` the service promises no more than Kavel's own server: it knows no repeated request again, and writes
 * its answers in the other of the forms that the app has to understand.
 */
export function promiseNoMore(api: FastifyInstance): void {
  api.addHook('onRequest', async ({ headers, query, routeOptions: { method, url } }, reply) => {
    delete headers['idempotency-key'];
    for (const wish of WISHES) delete (query as Record<string, string>)[wish];
    if (EXTRAS.includes(`${String(method)} ${url}`)) return reply.code(404).send({ detail: 'Not found.' });
    const days = method === 'GET' && asksForDays(String(url), query as object);
    if (days) return reply.code(400).send({ detail: `"${days}" must be a date in another form.` });
  });
  sayNoMore(api);
  api.addHook('preHandler', async (request) => {
    forgetExtras(request);
    forgetSessionDay(request);
  });
  api.addHook('preSerialization', async ({ headers, method, url }, reply, payload) => {
    // Tests look into the service themselves, and aren't what is tried out.
    if (AS_THEY_ARE.test(url) || headers['x-usual-answers']) return payload;
    const answer = JSON.parse(JSON.stringify(payload)) as Json;
    if (reply.statusCode === 400) return byField(answer as { detail: string });
    if (reply.statusCode > 400) return answer;
    const isList = method === 'GET' || !url.startsWith('/api/running/');
    const written = rewritten(answer, isList && IN_ANY_FORM.test(url.split('?')[0]!));
    return Array.isArray(written) ? { count: written.length, next: null, previous: null, results: written } : written;
  });
}
