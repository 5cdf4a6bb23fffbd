import { randomUUID } from 'node:crypto';

import type { Claims, Tokens } from '../../signIn';

const LIFE_SECONDS = 60;

/**
 * A socket's address can't carry the sign-in without showing it to whoever reads addresses. In its place it carries a
 * ticket that is worth nothing a moment later.
 */
export function createTickets(tokens: Tokens) {
  /** Until when each ticket holds that nobody has used, in the order in which they were given out. */
  const open = new Map<string, number>();
  return {
    give({ session, user_id }: Pick<Claims, 'session' | 'user_id'>): string {
      for (const [old, until] of open) {
        if (until > Date.now()) break;
        open.delete(old);
      }
      const ticket = randomUUID();
      open.set(ticket, Date.now() + LIFE_SECONDS * 1000);
      return tokens.sign({ kind: 'socket', user_id, session, ticket }, LIFE_SECONDS);
    },
    /** Whose it is; undefined from the second time on. */
    take(text: string): Claims | undefined {
      const claims = tokens.read('socket', text);
      return claims?.ticket !== undefined && open.delete(claims.ticket) ? claims : undefined;
    },
  };
}
