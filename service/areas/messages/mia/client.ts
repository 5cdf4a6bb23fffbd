import type { FastifyInstance } from 'fastify';

import type { Tokens } from '../../../signIn';

export type Ask = (request: `${'GET' | 'POST'} ${string}`, body?: object) => Promise<Record<string, unknown>>;

/** Says nothing of what was sent, so that it may be logged. */
export class Refused extends Error {
  constructor(
    status: number,
    readonly code: string,
  ) {
    super(`Refused with ${status} ${code}`);
  }
}

const TOKEN_SECONDS = 60;

/** Speaks to the service as an app does that this person has signed in to. */
export function signedIn(app: FastifyInstance, tokens: Tokens, personId: number): Ask {
  return async (request, body) => {
    const [method, url] = request.split(' ') as ['GET' | 'POST', string];
    const token = tokens.sign({ kind: 'access', user_id: personId, session: 'mia' }, TOKEN_SECONDS);
    const answer = await app.inject({ method, url, body, headers: { authorization: `Bearer ${token}` } });
    const content = answer.body ? (answer.json() as Record<string, unknown>) : {};
    if (answer.statusCode >= 300) throw new Refused(answer.statusCode, String(content.code ?? ''));
    return content;
  };
}
