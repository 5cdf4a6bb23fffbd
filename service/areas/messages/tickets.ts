import { randomUUID } from 'node:crypto';

import type { Data } from '../../data';
import { whenSessionEnds } from '../../sessionEnd';
import type { Claims, Tokens } from '../../signIn';

const LIFE_SECONDS = 60;

interface OpenTicket {
  until: number;
  /** Nobody need tell it any more that its sign-in has ended. */
  leave(): void;
}

/**
 * A socket's address can't carry the sign-in without showing it to whoever reads addresses. In its place it carries a
 * ticket that is worth nothing a moment later.
 */
export function createTickets(data: Data, tokens: Tokens) {
  /** Those that nobody has used, in the order in which they were given out. */
  const open = new Map<string, OpenTicket>();
  const close = (ticket: string) => {
    open.get(ticket)?.leave();
    return open.delete(ticket);
  };
  return {
    give(personId: number, session: string): string {
      for (const [old, { until }] of open) {
        if (until > Date.now()) break;
        close(old);
      }
      const ticket = randomUUID();
      const leave = whenSessionEnds(data, session, () => close(ticket));
      open.set(ticket, { until: Date.now() + LIFE_SECONDS * 1000, leave });
      return tokens.sign({ kind: 'socket', user_id: personId, session, ticket }, LIFE_SECONDS);
    },
    /** Whose it is; undefined from the second time on. */
    take(text: string): Claims | undefined {
      const claims = tokens.read('socket', text);
      return claims?.ticket !== undefined && close(claims.ticket) ? claims : undefined;
    },
  };
}
