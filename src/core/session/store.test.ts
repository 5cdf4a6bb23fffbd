/*
 * Plays the session store through whole runs of the app, from the start through sign-in and token
 * renewal to sign-out, against fake key stores, a fake server and a fake second tab. Each run
 * comes from `startApp`, which loads the modules anew, so that only the secrets and items handed
 * to it outlast an earlier run. The tests script the server through `answers`, then compare the
 * state, what is stored and what was sent. Races are played by holding an answer back with `later`
 * and resolving it after the rival step.
 */
import type { HttpAnswer, HttpRequest } from '@/native/http/types';
import { settle } from '@/testing/answers';

// A restart is only counted here. The factory runs again after each module reset, so every run of
// the app begins with a count of zero.
jest.mock('@/native/app', () => ({ appHost: { appVersion: '', runtimeVersion: '', reload: jest.fn(async () => {}) } }));
// A database that never opens: nothing here may wait for it.
jest.mock('@/native/sqlite', () => ({ sqlite: { open: jest.fn(() => new Promise(() => {})), openEmptyAfter() {} } }));

/**
 * Holds the scope of the viewer whose caches are on the device. It has to be the very key that the
 * session code uses, or `asBefore` would go unread.
 */
const VIEWER_KEY = '@trenix:cache-viewer:v1';
/**
 * The version changes only the first part, so `tokenOf(1)` and `tokenOf(1, 2)` are different
 * strings that name the same user. That is how a renewed token is told from the old one.
 */
const tokenOf = (userId: number | string, version = 1) => `${version}.${btoa(JSON.stringify({ user_id: userId }))}.`;
const json = (status: number, body: unknown): HttpAnswer => ({ status, body: JSON.stringify(body) });

/**
 * A promise that the test resolves when it likes. The executor runs at once, so `resolve` is set
 * before it is returned.
 */
function later<Value>() {
  let resolve!: (value: Value) => void;
  const promise = new Promise<Value>((give) => (resolve = give));
  return { promise, resolve };
}

/** One run of the app, on a device that keeps `secrets` and `items` from earlier ones. */
async function startApp(secrets: Record<string, string> = {}, items: Record<string, string> = {}) {
  // Must come before the imports below: modules that are still loaded would bring the former run's
  // session, listeners and stored values along.
  jest.resetModules();
  const { storedSecrets, secureStoreFailure } = await import('@/native/secureStore/fake');
  const { storedItems } = await import('@/native/keyValue/fake');
  // The device is filled before the store is loaded, as it would be on a real start.
  for (const [name, value] of Object.entries(secrets)) storedSecrets.set(name, value);
  for (const [name, value] of Object.entries(items)) storedItems.set(name, value);

  const { server, sentRequests } = await import('@/native/http/fake');
  const answers: Record<string, (request: HttpRequest) => HttpAnswer | Promise<HttpAnswer>> = {};
  // The table is read at each request, so a test can add or replace an answer while the app runs.
  // The query doesn't count, and a path without an entry gets a 404.
  server.answer = (request) =>
    answers[`${request.method} ${new URL(request.url).pathname}`]?.(request) ?? json(404, {});

  const { useAuthStore } = await import('./store');
  const { registerViewerCache } = await import('./viewerCaches');
  const { registerMessagingDevice } = await import('./messagingDevice');
  const { onAuthFailure } = await import('./authFailure');
  const { getActiveViewerScope, registerAccountReset } = await import('./viewer');
  const { otherTab } = await import('@/native/tabs/fake');
  const { appHost } = await import('@/native/app');
  const { sqlite } = await import('@/native/sqlite');
  const resets = jest.fn();
  // Registered before any session is checked, so that a reset during the start is counted too.
  registerAccountReset(resets);
  // `session` is the getter itself: each `app.session()` reads the newest state, while a result
  // kept in a variable would go stale after the next change.
  return {
    answers,
    appHost,
    getActiveViewerScope,
    onAuthFailure,
    otherTab,
    registerMessagingDevice,
    registerViewerCache,
    resets,
    secureStoreFailure,
    session: useAuthStore.getState,
    sentPaths: () => sentRequests.map(({ method, url }) => `${method} ${new URL(url).pathname}`),
    sqlite,
    storedItems,
    storedSecrets,
  };
}

const LOGIN = 'POST /api/auth/token/';
const REFRESH = 'POST /api/auth/token/refresh/';
/**
 * The names are those of the stored secrets and of the state's fields alike, so one object can
 * fill the device and be compared with the state.
 */
const signedIn = { accessToken: tokenOf(1), refreshToken: 'r1' };
/**
 * Names the same user as the tokens above; together they make a start at which the viewer hasn't
 * changed.
 */
const asBefore = { [VIEWER_KEY]: 'user:1' };

async function startSignedIn(secrets: Record<string, string> = {}) {
  const app = await startApp({ ...signedIn, ...secrets }, asBefore);
  // Awaited, so that a test begins with a settled session and its own requests are the first ones.
  await app.session().checkAuth();
  return app;
}

// Many tests provoke failures that are logged. The spies keep the output quiet and let a test
// check a warning.
beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(console, 'error').mockImplementation(() => {});
});

describe('the start', () => {
  it('restores the session without asking for the database, and empties nothing', async () => {
    const app = await startApp(signedIn, asBefore);
    // Before the check the state says "not known yet", which is something else than "nobody is
    // signed in".
    expect(app.session()).toMatchObject({ isLoading: true, hasChecked: false });
    await app.session().checkAuth();
    expect(app.session()).toMatchObject({ isLoggedIn: true, isLoading: false, hasChecked: true, ...signedIn });
    expect(app.getActiveViewerScope()).toBe('user:1');
    expect(app.resets).not.toHaveBeenCalled();
    expect(app.sqlite.open).not.toHaveBeenCalled();
  });

  // Each row gives the secrets, the scope remembered for the caches, and whether a session
  // results. In the first, the tokens name user 1 while the caches are user 2's. In the last, the
  // owner is the same, but without a refresh token it is no session.
  it.each([
    ['somebody else', signedIn, 'user:2', true],
    ['nobody, where somebody was', {}, 'user:2', false],
    ['nobody, on a new device', {}, undefined, false],
    ['half a session', { accessToken: tokenOf(1) }, 'user:1', false],
  ])('empties the caches for %s', async (_, secrets, remembered, isLoggedIn) => {
    // Without a remembered scope the key is left out altogether, as on a device that has never
    // seen the app.
    const app = await startApp(secrets as Record<string, string>, remembered ? { [VIEWER_KEY]: remembered } : {});
    await app.session().checkAuth();
    expect(app.session()).toMatchObject({ isLoggedIn, hasChecked: true });
    // Opening the database shows that the emptying has begun. It never opens here, so `checkAuth`
    // can only have returned by not waiting for it.
    expect(app.sqlite.open).toHaveBeenCalledTimes(1);
    // Not emptied yet, so the next start has to do it.
    expect(app.storedItems.has(VIEWER_KEY)).toBe(false);
  });

  it('finds the session of a slow key store by itself', async () => {
    // Set before the app starts, so that whatever timers it sets for trying again are under the
    // test's control.
    jest.useFakeTimers();
    const app = await startApp(signedIn, asBefore);
    app.secureStoreFailure.onRead = new Error('slow');
    await app.session().checkAuth();
    await jest.advanceTimersByTimeAsync(2000);
    // Nobody is signed in yet, but the search goes on, and `isSought` tells the two apart.
    expect(app.session()).toMatchObject({ isLoggedIn: false, isSought: true });
    app.secureStoreFailure.onRead = undefined;
    // The key store answers again, and the session has to turn up within these 4 seconds without
    // anybody asking for it.
    await jest.advanceTimersByTimeAsync(4000);
    expect(app.session()).toMatchObject({ isLoggedIn: true, isSought: false, ...signedIn });
    jest.useRealTimers();
  });

  it('takes a key store that fails for what it is, and finds the session on the return to the app', async () => {
    const app = await startApp(signedIn, asBefore);
    app.secureStoreFailure.onRead = new Error('locked');
    await app.session().checkAuth();
    expect(app.session()).toMatchObject({ isLoggedIn: false, isLoading: false, hasChecked: true });
    // A key store that can't be read isn't an empty one. Tokens, remembered viewer and caches must
    // all stay, or a passing failure would sign the user out for good.
    expect(app.storedSecrets.get('refreshToken')).toBe('r1');
    expect(app.storedItems.get(VIEWER_KEY)).toBe('user:1');
    expect(app.sqlite.open).not.toHaveBeenCalled();

    app.secureStoreFailure.onRead = undefined;
    // Plays the return to the app. The event gives no promise to wait for, hence the `settle`
    // after it.
    document.dispatchEvent(new Event('visibilitychange'));
    await settle();
    expect(app.session()).toMatchObject({ isLoggedIn: true, ...signedIn });
    expect(app.sqlite.open).not.toHaveBeenCalled();
  });
});

describe('signing in', () => {
  it('needs no database, sends a double tap once, and tells the other tabs', async () => {
    const app = await startApp();
    await app.session().checkAuth();
    app.answers[LOGIN] = () => json(200, { access: tokenOf(2), refresh: 'r2' });
    // Both calls carry the same name and password, so they have to share one request and one
    // result.
    await Promise.all([app.session().login('ana', 'secret'), app.session().login('ana', 'secret')]);
    expect(app.sentPaths()).toEqual([LOGIN]);
    expect(app.session()).toMatchObject({ isLoggedIn: true, isLoading: false, refreshToken: 'r2' });
    expect(Object.fromEntries(app.storedSecrets)).toEqual({ accessToken: tokenOf(2), refreshToken: 'r2' });
    expect(app.getActiveViewerScope()).toBe('user:2');
    expect(app.otherTab.heard).toEqual([{ topic: 'viewer', message: 'user:2' }]);
  });

  it('leaves one session when two people sign in at once', async () => {
    const app = await startApp();
    await app.session().checkAuth();
    const slow = later<HttpAnswer>();
    // Ana asks first, but her answer is held back; ben asks second and can be answered at once.
    app.answers[LOGIN] = ({ body }) =>
      String(body).includes('ana') ? slow.promise : json(200, { access: tokenOf(3), refresh: 'r3' });
    const both = [app.session().login('ana', 'secret'), app.session().login('ben', 'secret')];
    await settle();
    slow.resolve(json(200, { access: tokenOf(2), refresh: 'r2' }));
    await Promise.all(both);
    // Ben asked last, so his session stays although ana's answer arrives late. Both tokens and the
    // scope must come from the same answer: `tokenOf(2)` beside `r3` would be a mixture of two
    // accounts.
    expect(Object.fromEntries(app.storedSecrets)).toEqual({ accessToken: tokenOf(3), refreshToken: 'r3' });
    expect(app.session()).toMatchObject({ accessToken: tokenOf(3), refreshToken: 'r3' });
    expect(app.getActiveViewerScope()).toBe('user:3');
  });

  it('hands a wrong password to the caller', async () => {
    const app = await startApp();
    await app.session().checkAuth();
    app.answers[LOGIN] = () => json(401, { detail: 'No.' });
    // The answer stays attached to the error, so the caller can tell a wrong password from a lost
    // connection.
    await expect(app.session().login('ana', 'wrong')).rejects.toMatchObject({ response: { status: 401 } });
    expect(app.session()).toMatchObject({ isLoggedIn: false, isLoading: false });
    // A 401 to a sign-in must not lead to a token refresh, as there is no session to renew.
    expect(app.sentPaths()).toEqual([LOGIN]);
  });

  // Both answers have status 200, so the status alone proves no sign-in. The first is a page such
  // as a hotel's network puts in between, the second lacks the refresh token.
  it.each([
    ['a page of text', { status: 200, body: '<html>Welcome to our hotel</html>' }, 'Does this network want'],
    ['half a session', json(200, { access: tokenOf(2) }), 'Something went wrong'],
  ])('signs nobody in by %s', async (_, answer, reason) => {
    const app = await startApp();
    await app.session().checkAuth();
    app.answers[LOGIN] = () => answer;
    await expect(app.session().login('ana', 'secret')).rejects.toThrow(reason);
    expect(app.session()).toMatchObject({ isLoggedIn: false, isLoading: false });
    expect(app.storedSecrets.size).toBe(0);
  });

  // The first attempt reaches the server, but its answer is lost. The repeat is either recognised
  // by its key, or refused with a 400 because the account exists by now; then a sign-in with the
  // same name and password has to get in.
  it.each([
    ['knows the repeat', true],
    ['calls the name taken', false],
  ])('gets into the account whose answer was lost, with a server that %s', async (_, isKnown) => {
    const app = await startApp();
    await app.session().checkAuth();
    // Imported after `startApp`, whose module reset creates the class anew: an `instanceof` check
    // in the app would fail for an error of any other copy.
    const { NoAnswerError } = await import('@/native/http/types');
    const signUp = { flowToken: 'flow', username: 'rosa', password: 'long enough' };
    const keys: unknown[] = [];
    const session = json(200, { access: tokenOf(4), refresh: 'r4' });
    app.answers['POST /api/auth/signup/email/complete/'] = ({ headers }) => {
      keys.push(headers!['Idempotency-Key']);
      if (keys.length === 1) throw new NoAnswerError('timeout');
      return isKnown ? session : json(400, { detail: 'Taken.' });
    };
    app.answers[LOGIN] = ({ body }) => (String(body).includes('"username":"rosa"') ? session : json(401, {}));

    await expect(app.session().completeEmailSignup(signUp)).rejects.toMatchObject({ unanswered: true });
    await app.session().completeEmailSignup(signUp);
    expect(app.session()).toMatchObject({ isLoggedIn: true, refreshToken: 'r4' });
    // Once the account is reached, no unanswered sign-up may be left over.
    expect(app.session().takeUnansweredSignUp()).toBeNull();
    // There were exactly two attempts, and the second repeated the first one's key. A new key
    // would make it a new sign-up to the server.
    expect(keys).toEqual([expect.any(String), keys[0]]);
  });

  it('takes a name that belongs to somebody else for what it is', async () => {
    const app = await startApp();
    await app.session().checkAuth();
    app.answers['POST /api/auth/signup/email/complete/'] = () => json(400, { detail: 'Taken.' });
    const signUp = { flowToken: 'flow', username: 'rosa', password: 'long enough' };
    // The second attempt repeats the first, but the first was answered. Only a lost answer gives
    // reason to think that the account is one's own, so no sign-in may be tried with this name.
    for (let attempt = 0; attempt < 2; attempt++) {
      await expect(app.session().completeEmailSignup(signUp)).rejects.toMatchObject({ response: { status: 400 } });
    }
    expect(app.sentPaths()).not.toContain(LOGIN);
  });

  it("never leaves one account's token beside another's", async () => {
    const app = await startApp(signedIn, asBefore);
    app.secureStoreFailure.onRead = new Error('locked');
    await app.session().checkAuth();
    const { secureStore } = await import('@/native/secureStore/fake');
    // The access token can be written and the refresh token can't, so the sign-in fails halfway.
    const set = jest.spyOn(secureStore, 'set').mockImplementation(async (name, value) => {
      if (name === 'refreshToken') throw new Error('full');
      app.storedSecrets.set(name, value);
    });
    app.answers[LOGIN] = () => json(200, { access: tokenOf(2), refresh: 'r2' });
    await expect(app.session().login('ben', 'secret')).rejects.toThrow('could not keep you signed in');
    // The former `r1` must be gone as well. Left beside ben's access token, it would later renew
    // the session of user 1.
    expect(app.storedSecrets.get('refreshToken')).toBeUndefined();

    // When the key store knows what the user can do about it, the error has to say so.
    const advice = jest.spyOn(secureStore, 'advice').mockReturnValue('Allow cookies.');
    await expect(app.session().login('ben', 'secret')).rejects.toThrow('Allow cookies.');
    advice.mockRestore();
    set.mockRestore();
  });
});

describe('asking the server whether the session stands', () => {
  // Only a refusal ends the session. A 503 says nothing about it, so the session stands with the
  // token it had.
  it.each([
    ['renews the token', () => json(200, { access: tokenOf(1, 2) }), true, tokenOf(1, 2)],
    ['keeps the session when the server has trouble', () => json(503, {}), true, tokenOf(1)],
    ['ends the session when the server refuses it', () => json(401, {}), false, null],
  ])('%s', async (_, answer, stands, accessToken) => {
    const app = await startSignedIn();
    app.answers[REFRESH] = answer;
    await expect(app.session().validateSession()).resolves.toBe(stands);
    expect(app.session()).toMatchObject({ isLoggedIn: stands, accessToken });
    // A missing entry gives undefined, while the table writes null for "no token".
    expect(app.storedSecrets.get('accessToken') ?? null).toBe(accessToken);
    expect(app.getActiveViewerScope()).toBe(stands ? 'user:1' : 'anonymous');
    expect(app.resets).toHaveBeenCalledTimes(stands ? 0 : 1);
  });

  it('signs out in memory only when no refresh token is stored', async () => {
    const app = await startSignedIn();
    // Taken from the device behind the app's back, as another tab's sign-out would do, while
    // memory still has the session.
    app.storedSecrets.delete('refreshToken');
    await expect(app.session().validateSession()).resolves.toBe(false);
    expect(app.session()).toMatchObject({ isLoggedIn: false, accessToken: null });
    // The caches aren't emptied and no goodbye is sent; just this tab's state changes.
    expect(app.sqlite.open).not.toHaveBeenCalled();
    expect(app.sentPaths()).toEqual([]);
  });

  it.each([
    ['an approval', () => json(200, { access: tokenOf(1, 2) })],
    ['a refusal', () => json(401, {})],
  ])('changes nothing by %s that comes after a sign-out', async (_, answer) => {
    const app = await startSignedIn();
    const slow = later<HttpAnswer>();
    app.answers[REFRESH] = () => slow.promise;
    const validation = app.session().validateSession();
    // Lets the refresh request go out before the sign-out, so that its answer belongs to a session
    // that has ended by then.
    await settle();
    await app.session().logout();
    slow.resolve(answer());
    await expect(validation).resolves.toBe(false);
    expect(app.session()).toMatchObject({ isLoggedIn: false, accessToken: null });
    // A late approval must not store its new access token, and a late refusal must not end the
    // session, and reset the account, a second time.
    expect(app.storedSecrets.size).toBe(0);
    expect(app.resets).toHaveBeenCalledTimes(1);
  });

  it('changes nothing by an approval that comes while a sign-out says goodbye', async () => {
    // With an installation id stored, the sign-out has a push device to unregister, which gives
    // the test a request to hold open.
    const app = await startSignedIn({ pushInstallationId: 'p1' });
    const goodbye = later<HttpAnswer>();
    app.answers['DELETE /api/push/devices/p1/'] = () => goodbye.promise;
    app.answers[REFRESH] = () => json(200, { access: tokenOf(1, 2) });
    const logout = app.session().logout();
    // Starts while the sign-out is still under way. The approval is there before the goodbye is
    // answered, and still must not revive the session.
    const validation = app.session().validateSession();
    await settle();
    goodbye.resolve(json(204, null));
    await logout;
    await expect(validation).resolves.toBe(false);
    expect(app.session()).toMatchObject({ isLoggedIn: false, refreshToken: null });
    expect(app.storedSecrets.has('refreshToken')).toBe(false);
  });

  it("leaves the next session alone when the former one's refusal comes late", async () => {
    const app = await startSignedIn();
    const slow = later<HttpAnswer>();
    app.answers[REFRESH] = () => slow.promise;
    const validation = app.session().validateSession();
    await settle();
    await app.session().logout();
    app.answers[LOGIN] = () => json(200, { access: tokenOf(2), refresh: 'r2' });
    await app.session().login('ben', 'secret');
    // The refusal concerns `r1`, but by now ben's session with `r2` is running.
    slow.resolve(json(401, {}));
    // The result tells whether anybody is signed in now, not how the old question was answered.
    await expect(validation).resolves.toBe(true);
    expect(app.session()).toMatchObject({ isLoggedIn: true, refreshToken: 'r2' });
    expect(app.storedSecrets.get('refreshToken')).toBe('r2');
  });
});

describe('the end of a session', () => {
  // The last part of the path is the installation id that these tests store.
  const UNREGISTER = 'DELETE /api/push/devices/p1/';

  it('is one end, though its own requests are refused as well', async () => {
    const app = await startSignedIn({ pushInstallationId: 'p1' });
    // Plays an app that answers each failure with a forced sign-out. The goodbye is refused too,
    // which can report another failure while the session is ending; without a guard the end would
    // start itself again.
    app.onAuthFailure(() => void app.session().forceLogout());
    app.answers[REFRESH] = () => json(401, {});
    app.answers[UNREGISTER] = () => json(401, {});
    // Three ways to end the session at once have to result in one goodbye, one reset and one
    // message to the other tabs.
    await Promise.all([app.session().validateSession(), app.session().forceLogout(), app.session().logout()]);
    await settle();
    expect(app.sentPaths().filter((path) => path === UNREGISTER)).toHaveLength(1);
    expect(app.resets).toHaveBeenCalledTimes(1);
    expect(app.otherTab.heard).toHaveLength(1);
    expect(app.session()).toMatchObject({ isLoggedIn: false, refreshToken: null });
  });

  it.each([
    ['at once', undefined],
    ['while the key store is silent', () => new Promise<never>(() => {})],
  ])('holds for the next start when the app is closed %s after the tap', async (_, silence) => {
    const app = await startSignedIn();
    const { secureStore } = await import('@/native/secureStore/fake');
    // None of these calls ever settles or touches the stored secrets, so `r1` is still on the
    // device when the app closes. The next start has to learn of the sign-out from the items.
    if (silence)
      for (const work of ['get', 'set', 'delete'] as const) jest.spyOn(secureStore, work).mockImplementation(silence);
    void app.session().logout();
    // Nothing is awaited since the tap, so the copies hold only what the sign-out did
    // synchronously. That is all that can be relied on when the page closes at once.
    const [secrets, items] = [app.storedSecrets, app.storedItems].map((stored) => Object.fromEntries(stored));
    jest.restoreAllMocks();

    const next = await startApp(secrets, items);
    await next.session().checkAuth();
    expect(next.session()).toMatchObject({ isLoggedIn: false, accessToken: null });
    next.answers[LOGIN] = () => json(200, { access: tokenOf(2), refresh: 'r2' });
    await next.session().login('ben', 'secret');
    // A third run, because the trace of the sign-out must not outlive the next sign-in: otherwise
    // ben would be signed out at each start.
    const last = await startApp(Object.fromEntries(next.storedSecrets), Object.fromEntries(next.storedItems));
    await last.session().checkAuth();
    expect(last.session()).toMatchObject({ isLoggedIn: true, refreshToken: 'r2' });
  });

  it('says goodbye in the name of who leaves, though the device has forgotten them', async () => {
    const app = await startSignedIn({ pushInstallationId: 'p1' });
    const renewed = tokenOf(1, 2);
    const goodbye = later<HttpAnswer>();
    // Only a request with `r1` is renewed, which proves that the refresh token is still at hand
    // after the device has forgotten it.
    app.answers[REFRESH] = ({ body }) => json(String(body).includes('r1') ? 200 : 401, { access: renewed });
    app.answers[UNREGISTER] = ({ headers }) =>
      headers.Authorization === `Bearer ${renewed}` ? goodbye.promise : json(401, {});
    const logout = app.session().logout();
    await settle();
    // The first goodbye goes out with the old access token and gets a 401, the refresh with `r1`
    // gives the renewed one, and the second goodbye carries that.
    expect(app.sentPaths()).toEqual([UNREGISTER, REFRESH, UNREGISTER]);
    // The goodbye is still unanswered here. The secrets are gone already, and the renewal in
    // between has not put the new token back.
    expect(app.storedSecrets.has('accessToken')).toBe(false);
    expect(app.storedSecrets.has('refreshToken')).toBe(false);
    // The other tabs needn't wait for the line.
    expect(app.otherTab.heard).toEqual([{ topic: 'viewer', message: 'anonymous' }]);
    goodbye.resolve(json(204, null));
    await logout;
    expect(app.session().isLoggedIn).toBe(false);
  });

  it('comes even when the server never answers the goodbye', async () => {
    const app = await startSignedIn({ pushInstallationId: 'p1' });
    app.answers[UNREGISTER] = () => new Promise(() => {});
    // Switched after the start and before the sign-out, so that the timer which limits the waiting
    // is a fake one.
    jest.useFakeTimers();
    const logout = app.session().logout();
    // Exactly the patience that `cleanUpSession` has; a shorter time would leave the sign-out
    // waiting.
    await jest.advanceTimersByTimeAsync(10_000);
    jest.useRealTimers();
    await logout;
    expect(app.session().isLoggedIn).toBe(false);
  });

  it('forgets the session though the messaging device could not be suspended', async () => {
    const app = await startSignedIn();
    app.registerMessagingDevice(
      deviceThat({ suspendStoredMessageDevice: jest.fn().mockRejectedValue(new Error('503')) }),
    );
    await app.session().logout();
    expect(app.session().isLoggedIn).toBe(false);
    // The warning comes because the user signed out by choice; in a forced sign-out the same
    // failure is passed over in silence.
    expect(console.warn).toHaveBeenCalledWith(
      '[messages] Could not suspend this trusted messaging device.',
      expect.any(Error),
    );
  });

  it('removes the messaging device first, once for a double tap', async () => {
    const app = await startSignedIn();
    const device = deviceThat({});
    const remove = () => app.session().logout({ removeMessagingDevice: true });
    // Both taps come before encryption has loaded. The removal has to wait for the device to join
    // instead of failing for lack of one.
    const removals = [remove(), remove()];
    // Somebody can be quicker than the app's start.
    app.registerMessagingDevice(device);
    await Promise.all(removals);
    expect(device.retireCurrentMessageDevice).toHaveBeenCalledTimes(1);
    // The keys are wiped from the phone. Nothing is revoked in this call, as the device was
    // retired in the step before.
    expect(device.logoutMessageE2eeUser).toHaveBeenCalledWith(1, { revokeDevice: false, wipeLocal: true });
    expect(device.suspendStoredMessageDevice).not.toHaveBeenCalled();
    expect(app.session().isLoggedIn).toBe(false);
  });

  // The second row registers no device, so the removal fails only when the waiting for one has run
  // out.
  it.each([
    [
      'the server refuses',
      { retireCurrentMessageDevice: jest.fn().mockRejectedValue(new Error('refused')) },
      'refused',
    ],
    ['nothing on this phone can do it', null, 'Could not identify this messaging device.'],
  ])('leaves the session standing when the device is to be removed and %s', async (_, device, failure) => {
    const app = await startSignedIn();
    if (device) app.registerMessagingDevice(deviceThat(device));
    jest.useFakeTimers();
    // The expectation is attached before the clock moves, or the rejection would happen while
    // nobody handles it.
    const removal = expect(app.session().logout({ removeMessagingDevice: true })).rejects.toThrow(failure);
    await jest.advanceTimersByTimeAsync(10_000);
    await removal;
    jest.useRealTimers();
    // A removal that fails must not look like a success: the user stays signed in, with tokens and
    // caches as they were, and can try again.
    expect(app.session()).toMatchObject({ isLoggedIn: true, ...signedIn });
    expect(app.storedSecrets.get('refreshToken')).toBe('r1');
    expect(app.resets).not.toHaveBeenCalled();
  });
});

/**
 * Each call makes new mocks, so counts don't mix between tests. The changes are spread last and
 * replace the working defaults. Being a constant, it can be used further up only inside tests,
 * which run after the whole file has loaded.
 */
const deviceThat = (changes: object) => ({
  resumeStoredMessageDevice: jest.fn(async () => true),
  suspendStoredMessageDevice: jest.fn(async () => true),
  retireCurrentMessageDevice: jest.fn(async () => {}),
  logoutMessageE2eeUser: jest.fn(async () => {}),
  ...changes,
});

describe('several tabs', () => {
  it.each([
    ['starts again for another viewer', 'user:2', 1],
    ["stays for its own viewer's news", 'user:1', 0],
  ])('%s', async (_, scope, reloads) => {
    const app = await startSignedIn();
    app.otherTab.tell('viewer', scope);
    // The listener gives no promise, so the comparison of the scopes needs this moment to run.
    await settle();
    expect(app.appHost.reload).toHaveBeenCalledTimes(reloads);
    // Only a sign-in or a sign-out is told, or two tabs would start each other for ever.
    expect(app.otherTab.heard).toEqual([]);
  });

  it('starts again for a sign-out that happens during its own start', async () => {
    const app = await startApp(signedIn, asBefore);
    const check = app.session().checkAuth();
    // The message arrives while `checkAuth` is still running. The check for it has to wait for the
    // start, and then finds user 1 shown here where the other tab says nobody.
    app.otherTab.tell('viewer', 'anonymous');
    await check;
    await settle();
    expect(app.appHost.reload).toHaveBeenCalledTimes(1);
  });

  it("keeps another tab's new session when its own ends late", async () => {
    const app = await startSignedIn();
    // The other tab's sign-in is on the device, but this tab hasn't heard of it and still has `r1`
    // in memory.
    app.storedSecrets.set('accessToken', tokenOf(2)).set('refreshToken', 'r2');
    await app.session().logout();
    expect(app.session().isLoggedIn).toBe(false);
    // A sign-out may only delete the tokens of its own session, so `r2` stays.
    expect(app.storedSecrets.get('refreshToken')).toBe('r2');
  });
});
