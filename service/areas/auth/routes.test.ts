/** @jest-environment node */
import { createHmac } from 'node:crypto';

import { DEMO_PASSWORD } from '../../service';
import { people } from '../people/records';
import { testService, type TestService } from '../../testService';
import { pushRegistrations } from '../push/records';

let service: TestService;
// One service runs for the whole file, so an account or session that a test makes is still there
// for the tests after it.
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

const encode = (part: object) => Buffer.from(JSON.stringify(part)).toString('base64url');
const inAnHour = () => Math.floor(Date.now() / 1000) + 3600;
const anHourAgo = () => inAnHour() - 7200;

/** A token as anybody could write it; with the service's own key unless another is given. */
function forge(claims: object, { alg = 'HS256', hash = 'sha256', key = service.data.signingKey } = {}): string {
  // The claims come after the default exp, so a test that passes its own exp, such as anHourAgo(),
  // replaces the default.
  const input = `${encode({ alg, typ: 'JWT' })}.${encode({ exp: inAnHour(), ...claims })}`;
  // With alg "none" the signature is empty but its dot stays, so the token still has three parts.
  // The header's alg and the hash are set apart from each other, so a caller that wants HS512 has
  // to pass sha512 as well.
  return `${input}.${alg === 'none' ? '' : createHmac(hash, key).update(input).digest('base64url')}`;
}

const leaving = { username: 'leaving', email: 'leaving@kavel.example' };
/**
 * Returns the id of a row that is gone again. A token forged with it has a right signature and
 * time, so only the lookup of the account can refuse it.
 */
function addAndDeleteSomebody(): number {
  const all = service.data.table(people);
  // The copy of person 1 fills in the fields that a person needs; name and address are replaced so
  // that the two rows don't share them.
  const { id } = all.insert({ ...all.get(1)!, ...leaving });
  all.remove(id);
  return id;
}

describe('signing in', () => {
  test.each(['ana', ' Ana ', 'ana@kavel.example', 'ANA@kavel.example'])('works as "%s"', async (username) => {
    const { access } = await service.signIn(username);
    // The middle part of a JWT is its payload, which can be read without the key. The signature
    // isn't checked here but by the request below.
    const claims = JSON.parse(Buffer.from(access.split('.')[1]!, 'base64url').toString());
    expect(claims.user_id).toBe(1);
    expect((await service.askWith(access)('GET /api/me/')).body.username).toBe('ana');
  });

  test.each([
    ['a wrong password', { username: 'ana', password: 'kavel-Demo' }, 401],
    ['an unknown name', { username: 'nobody', password: 'kavel-demo' }, 401],
    ['somebody without a password', { username: 'mia', password: '' }, 401],
    ['no password', { username: 'ana' }, 400],
    ['a password that is no text', { username: 'ana', password: { length: 10 } }, 400],
  ])('refuses %s', async (_, credentials, status) => {
    const answer = await service.ask('POST /api/auth/token/', credentials);
    expect(answer).toMatchObject({ status, body: { detail: expect.any(String) } });
  });

  test('is slowed down for whoever tries passwords, and not for the owner elsewhere', async () => {
    const status = async (password: string, remoteAddress = '203.0.113.7', username = 'ben') =>
      (
        await service.app.inject({
          method: 'POST',
          url: '/api/auth/token/',
          remoteAddress,
          body: { username, password },
        })
      ).statusCode;
    // A busy machine checks passwords so slowly that the wait would be over.
    const begun = performance.now();
    // From here on performance.now() stands still, so no waiting time passes between the tries,
    // however long they take.
    const elapsed = jest.spyOn(performance, 'now').mockReturnValue(begun);
    // All thirty are sent without waiting for one another, so the limit has to count a try before
    // its password has been checked, not after.
    const tries = await Promise.all(Array.from({ length: 30 }, (_, index) => status(`guess ${index}`)));
    expect(tries.filter((one) => one === 401).length).toBeLessThan(13);
    // Even the right password is turned away now, since the route asks guesses.begin before it
    // looks at the password.
    expect(await status(DEMO_PASSWORD)).toBe(429);
    // The same account from another address, and then another account from the same address: the
    // count belongs to the two together.
    expect(await status(DEMO_PASSWORD, '198.51.100.1')).toBe(200);
    expect(await status(DEMO_PASSWORD, undefined, 'ana')).toBe(200);

    // The wall clock goes back an hour while the steady clock moves on by 31 seconds. Signing in
    // works again, so the wait must not be measured with Date.now().
    const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - 60 * 60_000);
    elapsed.mockReturnValue(begun + 31_000);
    expect(await status(DEMO_PASSWORD)).toBe(200);
    // The tokens of later tests get their times from Date.now(), so the real clock has to be back.
    clock.mockRestore();
    elapsed.mockRestore();
  });

  test('works although the request still carries the token of an ended session', async () => {
    const credentials = { username: 'ana', password: 'kavel-demo' };
    expect((await service.askWith('stale')('POST /api/auth/token/', credentials)).status).toBe(200);
  });
});

describe('the access token', () => {
  const mine = { kind: 'access', user_id: 1 };

  test('is taken when it is right', async () => {
    expect((await service.askWith(forge(mine))('GET /api/me/')).status).toBe(200);
  });

  test.each<[string, () => string | undefined]>([
    ['missing', () => undefined],
    ['no token', () => 'kavel'],
    ['signed by another service', () => forge(mine, { key: 'another key' })],
    ['unsigned', () => forge(mine, { alg: 'none' })],
    ['of another algorithm', () => forge(mine, { alg: 'HS512', hash: 'sha512' })],
    ['expired', () => forge({ ...mine, exp: anHourAgo() })],
    ['a refresh token', () => forge({ ...mine, kind: 'refresh' })],
    ['without a user', () => forge({ kind: 'access' })],
    ['of a deleted account', () => forge({ ...mine, user_id: addAndDeleteSomebody() })],
  ])('is refused when it is %s', async (_, token) => {
    // The table holds functions because it is built before beforeAll has run, when there is no
    // service to forge with. Calling token() again below only tells whether there is one, though
    // for the deleted account it adds and removes a second person.
    const ask = service.askWith(token());
    expect(await ask('GET /api/me/')).toMatchObject({ status: 401, body: { detail: expect.any(String) } });
    // A page that visitors may see as well still says that the token has to be renewed.
    expect((await ask('GET /api/feed/media/')).status).toBe(token() === undefined ? 200 : 401);
  });
});

describe('renewing the access token', () => {
  const renew = (refresh: string) => service.ask('POST /api/auth/token/refresh/', { refresh });

  test('works again and again with the same refresh token', async () => {
    const { refresh } = await service.signIn('ben');
    // This answer is thrown away: the renewal after it shows that a refresh token isn't used up.
    await renew(refresh);
    const { body } = await renew(refresh);
    expect((await service.askWith(body.access)('GET /api/me/')).body.username).toBe('ben');
  });

  test.each<[string, () => string]>([
    ['an access token', () => forge({ kind: 'access', user_id: 1 })],
    ['a token of another service', () => forge({ kind: 'refresh', user_id: 1 }, { key: 'another key' })],
    ['the token of a deleted account', () => forge({ kind: 'refresh', user_id: addAndDeleteSomebody() })],
  ])('is refused with %s', async (_, refresh) => {
    expect((await renew(refresh())).status).toBe(401);
  });

  test('ends with the sign-out of that device, and of no other', async () => {
    // Two sign-ins of one person make two sessions, each with its own refresh token.
    const [here, elsewhere] = [await service.signIn('ben'), await service.signIn('ben')];
    // The last that a phone says, also when it has no push messages.
    await service.askWith(here.access)('DELETE /api/push/devices/none/');
    expect([(await renew(here.refresh)).status, (await renew(elsewhere.refresh)).status]).toEqual([401, 200]);
  });

  test('ends the push registration of a device whose session is over, and of no other', async () => {
    // Each call signs in anew, so each device belongs to a session of its own. The claims are
    // returned because the forged tokens below need the user and the session of the first device.
    const register = async (digit: string) => {
      const { access } = await service.signIn('coach');
      const id = `00000000-0000-4000-8000-00000000000${digit}`;
      const registration = { installationId: id, appInstallationId: id, platform: 'android', token: `token ${digit}` };
      const build = { environment: 'production', appVersion: '', runtimeVersion: '' };
      await service.askWith(access)('POST /api/push/devices/', { ...registration, ...build });
      return JSON.parse(Buffer.from(access.split('.')[1]!, 'base64url').toString());
    };
    const { user_id, session } = await register('1');
    await register('2');
    const left = () => service.data.table(pushRegistrations).all();

    // Expired and signed with another key: the signature still counts when the age is overlooked,
    // so both registrations stay.
    await renew(forge({ kind: 'refresh', user_id, session, exp: anHourAgo() }, { key: 'another key' }));
    expect(left()).toHaveLength(2);
    // The same claims under the service's own key don't renew anything either, but they prove
    // which session is over, and its registration goes.
    await renew(forge({ kind: 'refresh', user_id, session, exp: anHourAgo() }));
    expect(left().map((one) => one.installationId.at(-1))).toEqual(['2']);
  });
});

describe('signing up', () => {
  const start = (email: string, accepted = true) =>
    service.ask('POST /api/auth/signup/email/start/', { email, acceptedTerms: accepted, acceptedPrivacy: accepted });
  const complete = (body: object) => service.ask('POST /api/auth/signup/email/complete/', body);

  test('makes an account that is signed in at once and can sign in later', async () => {
    const { body: flow } = await start(' New.Runner@Kavel.example ');
    expect(flow.email).toBe('new.runner@kavel.example');

    const answer = await complete({ flowToken: flow.flowToken, username: 'new_runner', password: 'kavel-demo' });
    const { body: me } = await service.askWith(answer.body.access)('GET /api/me/');
    expect(me).toMatchObject({
      username: 'new_runner',
      email: flow.email,
      onboardingCompleted: false,
      avatarUrl: null,
    });
    expect(me).not.toHaveProperty('passwordHash');
    await service.signIn('new_runner');

    expect((await start('new.runner@kavel.example')).status).toBe(400);
    // The flow token is still valid and no idempotency key is sent, so it is the address, taken by
    // now, that stops a second account.
    expect((await complete({ flowToken: flow.flowToken, username: 'second', password: 'kavel-demo' })).status).toBe(
      400,
    );
  });

  test('lets whoever heard no answer into the account that they have made', async () => {
    const { flowToken } = (await start('lost@kavel.example')).body;
    const ask = async (key: string) => {
      const answer = await service.app.inject({
        method: 'POST',
        url: '/api/auth/signup/email/complete/',
        headers: { 'idempotency-key': key },
        body: { flowToken, username: 'lost_answer', password: 'kavel-demo' },
      });
      return answer.statusCode;
    };
    // The three are awaited in turn. The first makes the account, the second has the same key and
    // flow token and is let into it, and the third, with another key, meets an address that is
    // taken.
    expect([await ask('first-try'), await ask('first-try'), await ask('another')]).toEqual([200, 200, 400]);
  });

  test.each([
    ['an address without a domain', 'runner@', true],
    ['an address that has an account', 'ana@kavel.example', true],
    ['terms that were not accepted', 'careful@kavel.example', false],
  ])('refuses %s', async (_, email, accepted) => {
    expect(await start(email, accepted)).toMatchObject({ status: 400, body: { detail: expect.any(String) } });
  });

  test.each([
    ['fit', 'Username must be at least 4 characters.'],
    ['fit-run', 'Use lowercase letters, numbers, and underscores.'],
    ['FitRun', 'Use lowercase letters, numbers, and underscores.'],
    ['_fitrun', 'Username cannot start or end with an underscore.'],
    ['fit__run', 'Username cannot contain consecutive underscores.'],
    ['coach', 'This username is taken.'],
    ['search', 'This username is taken.'],
  ])('refuses the name "%s"', async (username, detail) => {
    // The same address can start over for each name, because starting stores nothing and none of
    // these sign-ups is completed.
    const { flowToken } = (await start('picky@kavel.example')).body;
    expect(await complete({ flowToken, username, password: 'kavel-demo' })).toMatchObject({
      status: 400,
      body: { detail },
    });
  });

  test('refuses a token that began no sign-up', async () => {
    const { access } = await service.signIn('ana');
    // An access token is signed by this service too, so it is its kind that keeps it from being
    // read as a sign-up token.
    const body = { flowToken: access, username: 'intruder', password: 'kavel-demo' };
    expect(await complete(body)).toMatchObject({ status: 400, body: { detail: expect.any(String) } });
  });

  test('gives a name to one of two who ask for it at once', async () => {
    const flows = await Promise.all([start('one@kavel.example'), start('two@kavel.example')]);
    const answers = await Promise.all(
      flows.map(({ body }) => complete({ flowToken: body.flowToken, username: 'the_name', password: 'kavel-demo' })),
    );
    // Either request may win, so the statuses are sorted before they are compared.
    expect(answers.map((answer) => answer.status).sort()).toEqual([200, 400]);
  });
});
