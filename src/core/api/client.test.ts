import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer, type HttpRequest } from '@/native/http/types';
import { secureStoreFailure, storedSecrets } from '@/native/secureStore/fake';
import { noAnswerInTime } from '@/testing/answers';

import { onAuthFailure } from '../session/authFailure';
import { noteSession } from '../session/sessionTokens';
import { deleteStoredToken, setStoredToken } from '../session/tokens';
import { getActiveViewerScope, resetInMemoryAccountState, setActiveViewerScope } from '../session/viewer';
import { BASE_URL } from './address';
import { ApiRequestError, askAhead, client, isEndedBySession } from './client';

const REFRESH = `${BASE_URL}/api/auth/token/refresh/`;
const tokenOf = (userId: number, version = 1) => `${version}.${btoa(JSON.stringify({ user_id: userId }))}.`;
const json = (status: number, body: unknown): HttpAnswer => ({ status, body: JSON.stringify(body) });
const noAnswer = () => {
  throw new NoAnswerError('network');
};

const old = tokenOf(1);
const renewed = tokenOf(1, 2);
const events: string[] = [];
onAuthFailure((reason) => events.push(reason));

/** Accepts the tokens given; `refresh` answers the requests for a new one. */
function serve(accepted: string[], refresh: (request: HttpRequest) => HttpAnswer | Promise<HttpAnswer>) {
  server.answer = (request) => {
    if (request.url === REFRESH) return refresh(request);
    const isAccepted = accepted.some((token) => request.headers.Authorization === `Bearer ${token}`);
    return isAccepted ? json(200, { saved: true }) : json(401, { detail: 'Not signed in.' });
  };
}
const withZone = (headers: object) => ({ ...headers, 'X-Time-Zone': expect.any(String) });
const sentPaths = () => sentRequests.map(({ url }) => url.slice(BASE_URL.length));
const failureOf = (request: Promise<unknown>) => request.then(() => undefined).catch((error: unknown) => error);

beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  storedSecrets.clear();
  secureStoreFailure.onRead = undefined;
  await setStoredToken('accessToken', old);
  await setStoredToken('refreshToken', 'r1');
  sentRequests.length = 0;
  events.length = 0;
  setActiveViewerScope(1);
});

describe('what goes out and comes back', () => {
  it.each([
    ['a path', 'api/notes/', {}, `${BASE_URL}/api/notes/`],
    ['the next page of a list', 'http://elsewhere/api/notes/?page=2', {}, 'http://elsewhere/api/notes/?page=2'],
    [
      'parameters',
      '/api/notes/?a=1',
      { q: 'ä & b', none: null, tag: ['x', 2] },
      `${BASE_URL}/api/notes/?a=1&q=%C3%A4%20%26%20b&tag=x&tag=2`,
    ],
  ])('%s', async (_, address, params, url) => {
    serve([old], noAnswer);
    await client.get(address, { params });
    expect(sentRequests).toEqual([
      expect.objectContaining({ url, headers: withZone({ Authorization: `Bearer ${old}` }) }),
    ]);
  });

  it.each(['..', '.', '%2E%2e'])('never asks for another address than it seems: %s', async (id) => {
    serve([old], noAnswer);
    const failure = await failureOf(client.delete(`/api/notes/${id}/?page=1`));
    expect(failure).toMatchObject({ response: { status: 404 } });
    expect(sentRequests).toEqual([]);
    await client.get(`/api/notes/${id}a/`, { params: { q: '/../' } });
    expect(sentRequests).toHaveLength(1);
  });

  it('sends JSON, and leaves the form to whoever writes its boundary', async () => {
    serve([old], noAnswer);
    const form = { parts: [{ name: 'avatar', file: { uri: '/device/a.jpg', name: 'a.jpg', type: 'image/jpeg' } }] };
    await client.post('/api/notes/', { text: 'Hi' });
    await client.post('/api/me/avatar/', form);
    expect(sentRequests[0]).toMatchObject({ body: '{"text":"Hi"}', headers: { 'Content-Type': 'application/json' } });
    expect(sentRequests[1]).toMatchObject({ body: form });
    expect(sentRequests[1]!.headers).not.toHaveProperty('Content-Type');
  });

  it.each([
    ['no body', { status: 204, body: '' }, null],
    ['JSON', json(200, [1]), [1]],
  ])('%s', async (_, answer, data) => {
    server.answer = () => answer;
    await expect(client.delete('/api/notes/1/')).resolves.toEqual({ status: answer.status, data });
  });

  it.each([
    [
      'a refusal',
      () => json(409, { code: 'taken' }),
      { response: { status: 409, data: { code: 'taken' } }, unanswered: false },
    ],
    [
      'the page of a network that wants a sign-in',
      () => ({ status: 200, body: '<!doctype html><title>Welcome to our gym</title>' }),
      { response: undefined, unanswered: true },
    ],
    ['no reception', noAnswer, { response: undefined, code: undefined, unanswered: true }],
    [
      'a time limit',
      noAnswerInTime,
      { code: 'ECONNABORTED', message: expect.stringContaining('timeout'), unanswered: true },
    ],
  ])('%s', async (_, answer, expected) => {
    server.answer = answer;
    const failure = await failureOf(client.get('/api/notes/'));
    expect(failure).toBeInstanceOf(ApiRequestError);
    expect(failure).toMatchObject(expected);
    expect(isEndedBySession(failure)).toBe(false);
  });
});

describe('a request that is answered 401', () => {
  const sent = '/api/notes/';
  const refresh = '/api/auth/token/refresh/';
  it.each<{
    title: string;
    secrets?: Record<string, string>;
    accepted?: string[];
    refreshed?: () => HttpAnswer;
    paths: string[];
    left: Record<string, string>;
    events?: string[];
    failure?: object;
  }>([
    {
      title: 'is repeated with a new token',
      accepted: [renewed],
      paths: [sent, refresh, sent],
      left: { accessToken: renewed, refreshToken: 'r1' },
    },
    {
      title: 'is repeated only once',
      paths: [sent, refresh, sent],
      left: { accessToken: renewed, refreshToken: 'r1' },
      failure: { response: { status: 401 } },
    },
    ...[400, 401, 403].map((status) => ({
      title: `ends the session when the refresh is answered ${status}`,
      refreshed: () => json(status, { detail: 'Blacklisted' }),
      paths: [sent, refresh],
      left: {},
      events: ['refresh_failed'],
      failure: { response: { status, data: { detail: 'Blacklisted' } } },
    })),
    {
      title: 'leaves the session alone when the refresh is answered 500',
      refreshed: () => json(500, null),
      paths: [sent, refresh],
      left: { accessToken: old, refreshToken: 'r1' },
      failure: { response: { status: 500 } },
    },
    {
      title: 'leaves the session alone when the refresh is not answered',
      refreshed: noAnswerInTime,
      paths: [sent, refresh],
      left: { accessToken: old, refreshToken: 'r1' },
      failure: { unanswered: true },
    },
    {
      title: 'stores nothing when the refresh brings no token',
      refreshed: () => ({ status: 200, body: '<html>Welcome to our network</html>' }),
      paths: [sent, refresh],
      left: { accessToken: old, refreshToken: 'r1' },
      failure: {},
    },
    {
      title: 'believes no page that a network shows in place of the refresh',
      refreshed: () => ({ status: 403, body: '<html>Please sign in to our network</html>' }),
      paths: [sent, refresh],
      left: { accessToken: old, refreshToken: 'r1' },
      failure: {},
    },
    {
      title: 'ends a session that has no refresh token',
      secrets: { accessToken: old },
      paths: [sent],
      left: { accessToken: old },
      events: ['unauthorized'],
      failure: { message: 'No refresh token' },
    },
    {
      title: 'ends nothing when nobody is signed in',
      secrets: {},
      paths: [sent],
      left: {},
      failure: { message: 'No refresh token' },
    },
  ])('$title', async ({ secrets, accepted = [], refreshed, paths, left, events: expectedEvents = [], failure }) => {
    if (secrets) {
      if (!secrets.accessToken) setActiveViewerScope(null);
      storedSecrets.clear();
      for (const [name, value] of Object.entries(secrets)) storedSecrets.set(name, value);
    }
    serve(accepted, refreshed ?? (() => json(200, { access: renewed, refresh: 'ignored' })));
    const result = await failureOf(client.get('/api/notes/'));
    if (failure) expect(result).toMatchObject(failure);
    else expect(result).toBeUndefined();
    // The offline queue keeps such actions instead of giving them up.
    expect(isEndedBySession(result)).toBe(Boolean(failure));
    expect(sentPaths()).toEqual(paths);
    expect(Object.fromEntries(storedSecrets)).toEqual(left);
    expect(events).toEqual(expectedEvents);
  });

  it('is a wrong password when it signs in', async () => {
    serve([], noAnswer);
    const failure = await failureOf(client.post('/api/auth/token/', { username: 'ana', password: 'x' }));
    expect(failure).toMatchObject({ response: { status: 401 } });
    expect(isEndedBySession(failure)).toBe(false);
    expect(sentRequests).toHaveLength(1);
  });

  it('shares one refresh with others, and one end of the session', async () => {
    serve([renewed], () => json(200, { access: renewed }));
    await Promise.all([client.get('/api/notes/'), client.get('/api/notes/'), client.get('/api/notes/')]);
    expect(sentPaths().filter((path) => path === refresh)).toHaveLength(1);

    serve([], () => json(401, null));
    await Promise.all([failureOf(client.get('/api/notes/')), failureOf(client.get('/api/notes/'))]);
    expect(events).toEqual(['refresh_failed']);
  });
});

describe('when the session changes meanwhile', () => {
  /** Signs out or in as the session store does it: tokens first, then everything else. */
  const signOut = async () => {
    await deleteStoredToken('accessToken');
    await deleteStoredToken('refreshToken');
    resetInMemoryAccountState();
    setActiveViewerScope(null);
  };
  const signIn = async (userId: number) => {
    await setStoredToken('accessToken', tokenOf(userId));
    await setStoredToken('refreshToken', `r${userId}`);
    resetInMemoryAccountState();
    setActiveViewerScope(userId);
  };

  it('asks nothing without a name that was asked for in one', async () => {
    serve([old], noAnswer);
    // The request begins before, between and after the steps of the sign-out.
    for (let steps = 0; steps < 60; steps += 1) {
      await signIn(1);
      const signedOut = signOut();
      for (let step = 0; step < steps && getActiveViewerScope() !== 'anonymous'; step += 1) await undefined;
      if (getActiveViewerScope() === 'anonymous') break;
      const failure = await failureOf(client.get('/api/notes/'));
      if (failure) expect(isEndedBySession(failure)).toBe(true);
      await signedOut;
    }
    expect(sentRequests.filter(({ headers }) => !headers.Authorization)).toEqual([]);
  });

  it('a sign-out during a refresh stays a sign-out, wherever the two meet', async () => {
    // The answer comes in before, between and after the steps of the sign-out.
    for (let steps = 0; steps < 30; steps += 1) {
      await signIn(1);
      let signedOut: Promise<void> | undefined;
      serve([renewed], async () => {
        signedOut = signOut();
        for (let step = 0; step < steps; step += 1) await undefined;
        return json(200, { access: renewed });
      });
      await failureOf(client.get('/api/notes/'));
      await signedOut;
      expect({ steps, left: [...storedSecrets.keys()] }).toEqual({ steps, left: [] });
    }
    expect(events).toEqual([]);
  });

  const here = async () => {
    await signOut();
    await signIn(2);
  };
  const inAnotherTab = async () => {
    storedSecrets.set('accessToken', tokenOf(2)).set('refreshToken', 'r2');
  };
  it.each([
    ['refusal', 'here', () => json(401, null), here],
    ['success', 'here', () => json(200, { access: renewed }), here],
    ['refusal', 'in another tab', () => json(401, null), inAnotherTab],
    ['success', 'in another tab', () => json(200, { access: renewed }), inAnotherTab],
  ])('a late %s leaves alone who has signed in %s', async (_, __, answer, signInAs2) => {
    serve([tokenOf(2)], async () => {
      await signInAs2();
      return answer();
    });
    const failure = await failureOf(client.post('/api/notes/', { text: "The former viewer's" }));
    expect(isEndedBySession(failure)).toBe(true);
    expect(sentPaths()).toEqual(['/api/notes/', '/api/auth/token/refresh/']);
    expect(Object.fromEntries(storedSecrets)).toEqual({ accessToken: tokenOf(2), refreshToken: 'r2' });
    expect(events).toEqual([]);
  });

  it('a late 401 neither refreshes nor repeats', async () => {
    server.answer = async () => {
      await signOut();
      await signIn(2);
      return json(401, null);
    };
    expect(isEndedBySession(await failureOf(client.get('/api/notes/')))).toBe(true);
    expect(sentRequests).toHaveLength(1);
    expect(events).toEqual([]);
  });

  it("sends nothing with another account's token", async () => {
    serve([old, tokenOf(2)], noAnswer);
    // Another tab has signed in as somebody else.
    storedSecrets.set('accessToken', tokenOf(2));
    expect(isEndedBySession(await failureOf(client.post('/api/notes/', {})))).toBe(true);
    expect(sentRequests).toEqual([]);
    // It must not keep anybody from signing in here.
    await failureOf(client.post('/api/auth/token/', {}));
    expect(sentRequests.splice(0).map(({ headers }) => headers)).toEqual([
      withZone({ 'Content-Type': 'application/json' }),
    ]);
    // This one changes the viewer while the request reads its token.
    storedSecrets.set('accessToken', old);
    const request = failureOf(client.post('/api/notes/', {}));
    resetInMemoryAccountState();
    expect(isEndedBySession(await request)).toBe(true);
    expect(sentRequests).toEqual([]);
  });
});

it('a key store that fails does not look like one without tokens', async () => {
  serve([old], noAnswer);
  secureStoreFailure.onRead = new Error('Keystore is locked');
  const failure = await failureOf(client.get('/api/notes/'));
  expect(failure).toMatchObject({ message: 'Keystore is locked' });
  expect(isEndedBySession(failure)).toBe(true);
  expect(sentRequests).toEqual([]);
  expect(events).toEqual([]);

  secureStoreFailure.onRead = undefined;
  await expect(client.get('/api/notes/')).resolves.toMatchObject({ data: { saved: true } });
});

it('goes on with the session in memory while the key store is silent, also once its token has run out', async () => {
  noteSession({ accessToken: old, refreshToken: 'r1' });
  secureStoreFailure.onRead = secureStoreFailure.onWrite = new Error('The key store does not answer');
  serve([renewed], ({ body }) => (body === '{"refresh":"r1"}' ? json(200, { access: renewed }) : json(401, {})));
  await client.get('/api/notes/');
  await client.get('/api/notes/');
  expect(sentPaths()).toEqual(['/api/notes/', '/api/auth/token/refresh/', '/api/notes/', '/api/notes/']);
  secureStoreFailure.onWrite = undefined;
  noteSession(null);
});

test('what was asked for ahead is given once, and never to the next viewer', async () => {
  serve([old], () => json(401, {}));
  const ask = () => client.get('/api/notes/', { params: { page: 2 } });
  askAhead('/api/notes/?page=2', old);
  expect((await ask()).data).toEqual({ saved: true });
  expect(sentRequests).toHaveLength(1);
  await ask();
  expect(sentRequests).toHaveLength(2);

  askAhead('/api/notes/?page=2', old);
  await new Promise((resolve) => setTimeout(resolve));
  resetInMemoryAccountState();
  await ask();
  expect(sentRequests).toHaveLength(4);
});

test('what was asked for ahead with a token that has run out comes after its renewal', async () => {
  serve([renewed], () => json(200, { access: renewed }));
  askAhead('/api/notes/', old);
  expect((await client.get('/api/notes/')).data).toEqual({ saved: true });
});
