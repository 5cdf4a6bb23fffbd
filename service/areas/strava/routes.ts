import type { FastifyReply, FastifyRequest } from 'fastify';

import type { Area } from '../../area';
import { dayOf, now } from '../../clock';
import { addressAt } from '../../paging';
import { randomFrom } from '../../random';
import { defineTable } from '../../table';
import { raiseLevel } from '../leagues/levels';
import { displayName, people, type Person } from '../people/records';
import { demoRun } from '../running/demo/oneRun';
import { importRun, tellOfRun } from '../running/saving';
import { askingPage, EXPIRED_PAGE } from './page';

/** Somebody's link to their account at the other service. */
interface StravaLink {
  id: string;
  personId: number;
  athleteName: string;
}

const stravaLinks = defineTable<StravaLink>('stravaLinks', String);

/** Long enough to read a page and press a button. */
const ASKING_TIME = '10 minutes';
const PAGE = '/api/strava/authorize/';
/** Opens the app on a phone. */
const PHONE_APP = 'kavel:/';

type Asking = FastifyRequest<{ Querystring: { state?: string } }>;

export const area: Area = {
  routes(app, { data, tokens }) {
    const links = data.table(stravaLinks);
    const linkOf = (personId: number) => links.find((link) => link.personId === personId);
    /** Each address links once: whoever finds it later, in a history or a log, can do nothing with it. */
    const used = new Set<string>();

    /** Whom the page asks. Its address says so, and only this service can have written it. */
    const asked = ({ query: { state = '' } }: Asking) => {
      const claims = tokens.read('strava', state);
      const person = data.table(people).get(claims?.user_id ?? '');
      // A second tap on the button ends where the first one did.
      if (!claims?.client || !person || (used.has(state) && !linkOf(person.id))) return undefined;
      return { person, state, returnTo: `${claims.client}/strava-connected` };
    };

    /** The page is for one person's eyes, in a window of its own. */
    const guard = (reply: FastifyReply) =>
      reply.type('text/html; charset=utf-8').headers({
        'cache-control': 'no-store',
        'content-security-policy': "default-src 'none'; style-src 'unsafe-inline'; frame-ancestors 'none'",
        'referrer-policy': 'no-referrer',
      });

    app.get('/api/strava/status/', ({ viewer }) => {
      const link = linkOf(viewer.id);
      return { configured: true, connected: link !== undefined, athleteName: link?.athleteName ?? '' };
    });

    app.post('/api/strava/connect/', (request) => {
      const own = addressAt(request, '').origin;
      // The app under development has another address than the service, and on a phone it has none.
      const { origin } = request.headers;
      const page = origin !== undefined && /^https?:/.test(origin) ? origin : own;
      const client = origin === undefined ? PHONE_APP : page;
      const address = new URL(PAGE, own);
      address.searchParams.set(
        'state',
        tokens.sign({ kind: 'strava', user_id: request.viewer.id, client }, ASKING_TIME),
      );
      return { authorizeUrl: address.href };
    });

    app.post('/api/strava/disconnect/', ({ viewer }, reply) => {
      const link = linkOf(viewer.id);
      if (link) links.remove(link.id);
      reply.code(204).send();
    });

    const config = { signIn: 'ignored' } as const;
    app.get(PAGE, { config }, (request: Asking, reply) => {
      const asking = asked(request);
      if (!asking) return guard(reply).code(403).send(EXPIRED_PAGE);
      const { person, returnTo } = asking;
      return guard(reply).send(askingPage(displayName(person) || person.username, person.username, returnTo));
    });

    app.post(PAGE, { config }, (request: Asking, reply) => {
      const asking = asked(request);
      if (!asking) return guard(reply).code(403).send(EXPIRED_PAGE);
      const { person, returnTo, state } = asking;
      used.add(state);
      if (!linkOf(person.id)) {
        links.insert({ personId: person.id, athleteName: displayName(person) || person.username });
        sendFirstRun(person);
      }
      return guard(reply).redirect(returnTo, 303);
    });

    /** The watch has had one waiting. */
    function sendFirstRun(person: Person): void {
      const outing = { date: dayOf(now()), runType: 'easy', by: 'gps', km: 5, paceSPerKm: 365, maxHr: 188 } as const;
      const recorded = demoRun(outing, randomFrom(person.id));
      const run = importRun(data, person.id, { ...recorded, externalId: `strava-${person.id}` });
      if (!run) return;
      tellOfRun(data, run);
      raiseLevel(data, person);
    }
  },
};
