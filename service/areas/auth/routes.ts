/*
 * Routes for signing in, renewing access and signing up by email. A sign-in checks the password
 * and starts a session; the refresh route then hands out new access tokens until that session or
 * the account is gone. Signing up takes two requests: the first checks the address and returns it
 * inside a signed flow token, the second reads it back from there, checks name and password, adds
 * the person and starts a session. Nothing is stored between the two, so the address is checked
 * again at the end.
 */
import { createHash } from 'node:crypto';

import type { Area } from '../../area';
import { flag, record, text } from '../../input';
import { PasswordGuesses } from './guesses';
import { hashPassword, isPassword } from './passwords';
import { findPerson, NEW_PERSON, people } from '../people/records';
import { Refusal } from '../../refusal';
import { hasEnded } from '../../sessionEnd';
import { defineTable } from '../../table';
import { dropRegistrations } from '../push/records';

const SIGN_UP_TIME = '1 day';
/** Paths that would hide a person of that name. */
const RESERVED_NAMES = ['search'];

/** Whoever heard no answer asks again in the same way, and is to get into the account that the first try made. */
interface SignUp {
  id: string;
  personId: number;
  /** The request's key and flow token, hashed: the two together would open the account. */
  request: string;
}
const signUps = defineTable<SignUp>('signUps', String);

const readCredentials = record({ username: text(), password: text() });
const readRefresh = record({ refresh: text({ max: 5000 }) });
const readStart = record({ email: text({ max: 254 }), acceptedTerms: flag, acceptedPrivacy: flag });
const readCompletion = record({ flowToken: text({ max: 5000 }), username: text(), password: text() });

/**
 * Returns the message of the first rule that is broken, or undefined if the name is fine. Nothing
 * is tidied up first: "FitRun" is refused, not lower-cased.
 */
function usernameProblem(username: string): string | undefined {
  if (username.length < 4) return 'Username must be at least 4 characters.';
  if (username.length > 50) return 'Username can have at most 50 characters.';
  if (!/^[a-z0-9_]+$/.test(username)) return 'Use lowercase letters, numbers, and underscores.';
  if (/^_|_$/.test(username)) return 'Username cannot start or end with an underscore.';
  if (username.includes('__')) return 'Username cannot contain consecutive underscores.';
  return undefined;
}

export const area: Area = {
  routes(app, { data, tokens }) {
    const all = data.table(people);
    // A stale token of an earlier session must not stand in the way of a new one.
    const config = { signIn: 'ignored' } as const;
    // Shared by all sign-in requests, as a new one for each request would have no earlier tries to
    // count.
    const guesses = new PasswordGuesses();

    const refuseKnownEmail = (email: string) => {
      if (all.find((person) => person.email === email)) {
        throw new Refusal(400, 'There is already an account with this email address.');
      }
    };

    app.post('/api/auth/token/', { config }, async (request) => {
      const { username, password } = readCredentials(request.body);
      const name = username.trim().toLowerCase();
      const person = all.find((one) => one.username === name || one.email === name);
      // Counted by account id, so the username and the email of one person share their tries; an
      // unknown name counts as itself. This comes before the slow check, so that tries sent at
      // once are counted too.
      const wasRight = guesses.begin(String(person?.id ?? name), request.ip);
      const right = await isPassword(password, person?.passwordHash);
      // One answer for both cases, so that it doesn't tell whether the account exists.
      if (!person || !right) throw new Refusal(401, 'No active account was found with these credentials.');
      wasRight();
      return tokens.startSession(person);
    });

    app.post('/api/auth/token/refresh/', { config }, (request) => {
      const { refresh } = readRefresh(request.body);
      const claims = tokens.read('refresh', refresh);
      // A token that names no session can't be compared with the ended ones, so it counts as over.
      const isOver = claims?.session === undefined || hasEnded(data, claims.session);
      if (claims?.user_id !== undefined && all.get(claims.user_id) && !isOver) {
        return { access: tokens.renewAccess(claims) };
      }

      // The device signs out now and can no longer say so itself. Only a token that was ours tells whose it was.
      const ended = tokens.read('refresh', refresh, { evenExpired: true });
      if (ended) dropRegistrations(data, ended);
      throw new Refusal(401, 'This sign-in has ended or is not valid.');
    });

    app.post('/api/auth/signup/email/start/', { config }, (request) => {
      const body = readStart(request.body);
      const email = body.email.trim().toLowerCase();
      if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) throw new Refusal(400, 'Enter a valid email address.');
      if (!body.acceptedTerms || !body.acceptedPrivacy) {
        throw new Refusal(400, 'Accept the terms and the privacy policy to go on.');
      }
      refuseKnownEmail(email);
      return { flowToken: tokens.sign({ kind: 'signup', email }, SIGN_UP_TIME), email };
    });

    app.post('/api/auth/signup/email/complete/', { config }, async (request) => {
      const { flowToken, username, password } = readCompletion(request.body);
      // The address comes from the signed token, not from the body, so it is the one that passed
      // the first step.
      const email = tokens.read('signup', flowToken)?.email;
      if (!email) throw new Refusal(400, 'This sign-up has expired. Start again with your email address.');
      const problem = usernameProblem(username);
      if (problem) throw new Refusal(400, problem);
      if (password.length < 8) throw new Refusal(400, 'Password should be at least 8 characters.');

      const passwordHash = await hashPassword(password);
      const key = request.headers['idempotency-key'];
      const name = createHash('sha256')
        .update(`${String(key)} ${flowToken}`)
        .digest('base64url');
      // Looked up before address and name are refused as taken, because on a repeated request the
      // account of the first try has taken them. Without a key there is no lookup, and if that
      // account is gone the sign-up goes on as a new one.
      const earlier = key && data.table(signUps).find((one) => one.request === name);
      const made = earlier && all.get(earlier.personId);
      if (made) return tokens.startSession(made);
      // Checked after the wait, so that two sign-ups at once can't take the same name or address.
      refuseKnownEmail(email);
      if (findPerson(data, username) || RESERVED_NAMES.includes(username)) {
        throw new Refusal(400, 'This username is taken.', { username: ['This username is taken.'] });
      }
      // There must be no await between the checks above and this insert, or another request could
      // take the name in between.
      const person = all.insert({ ...NEW_PERSON, username, email, passwordHash });
      if (key) data.table(signUps).insert({ personId: person.id, request: name });
      return tokens.startSession(person);
    });
  },
};
