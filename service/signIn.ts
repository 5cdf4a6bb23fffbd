import { randomUUID } from 'node:crypto';

import jwt from '@fastify/jwt';
import type { FastifyInstance, FastifyRequest } from 'fastify';

import type { Data } from './data';
import { people, type Person } from './areas/people/records';
import { Refusal } from './refusal';
import { LONGEST_SESSION_DAYS } from './sessionEnd';

declare module 'fastify' {
  interface FastifyContextConfig {
    /**
     * Who may use a route: without this setting only people who are signed in; with "optional" everybody, while
     * a wrong or expired token is still refused; with "ignored" tokens don't matter.
     */
    signIn?: 'optional' | 'ignored';
  }
  interface FastifyRequest {
    /** Who asks; null for a visitor, whom only routes with the setting `signIn` let in. */
    visitor: Readonly<Person> | null;
    /** Who asks, on the routes that need a sign-in. */
    viewer: Readonly<Person>;
    /** Names the sign-in that the request belongs to: one person can be signed in on several devices. */
    session: string;
  }
}

const REFRESH_TOKEN = `${LONGEST_SESSION_DAYS} days`;

export interface Claims {
  /** What the token is good for. A token of one kind is worth nothing in place of another. */
  kind: 'access' | 'refresh' | 'signup' | 'socket' | 'upload' | 'strava';
  user_id?: number;
  session?: string;
  email?: string;
  /** Names a ticket that is good for one socket. */
  ticket?: string;
  /** The one upload that the token is for. */
  upload?: string;
  /** Where the app is that waits for the outcome. */
  client?: string;
}

export interface Tokens {
  sign(claims: Claims, expiresIn: number | string): string;
  /** The claims of a token that this service signed for this purpose; undefined for every other text. */
  read(kind: Claims['kind'], token: string, options?: { evenExpired: boolean }): Claims | undefined;
  startSession(person: Person): { access: string; refresh: string };
  renewAccess(refresh: Claims): string;
}

export async function addTokens(app: FastifyInstance, data: Data, accessTokenSeconds: number): Promise<Tokens> {
  await app.register(jwt, {
    secret: data.signingKey,
    sign: { algorithm: 'HS256' },
    verify: { algorithms: ['HS256'] },
  });
  const sign: Tokens['sign'] = (claims, expiresIn) => app.jwt.sign(claims, { expiresIn });
  const access = ({ user_id, session }: Claims) => sign({ kind: 'access', user_id, session }, accessTokenSeconds);

  return {
    sign,
    read(kind, token, { evenExpired } = { evenExpired: false }) {
      try {
        const claims = app.jwt.verify<Claims>(token, { ignoreExpiration: evenExpired });
        return claims.kind === kind ? claims : undefined;
      } catch {
        return undefined;
      }
    },
    startSession(person) {
      const claims: Claims = { kind: 'refresh', user_id: person.id, session: randomUUID() };
      return { access: access(claims), refresh: sign(claims, REFRESH_TOKEN) };
    },
    renewAccess: access,
  };
}

/** The token that a request carries; an empty text for another kind of header. */
export const bearerToken = (header = '') => /^Bearer (\S+)$/i.exec(header)?.[1] ?? '';

/** Lets nobody in who isn't signed in, unless the route says otherwise. */
export function requireSignIn(app: FastifyInstance, data: Data, tokens: Tokens): void {
  app.decorateRequest('visitor', null);
  app.decorateRequest('session', '');
  app.decorateRequest('viewer', {
    getter(this: FastifyRequest) {
      if (!this.visitor) throw new Refusal(401, 'Sign in first.');
      return this.visitor;
    },
  });
  app.addHook('onRequest', async (request) => {
    const { signIn } = request.routeOptions.config;
    if (signIn === 'ignored') return;
    const header = request.headers.authorization;
    if (header === undefined) {
      if (signIn === 'optional') return;
      throw new Refusal(401, 'Sign in first.');
    }
    const claims = tokens.read('access', bearerToken(header));
    const person = claims?.user_id === undefined ? undefined : data.table(people).get(claims.user_id);
    if (!claims || !person) throw new Refusal(401, 'This sign-in has ended or is not valid.');
    request.visitor = person;
    request.session = claims.session ?? '';
  });
}
