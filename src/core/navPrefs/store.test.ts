/*
 * Runs the navigation bar's store against a fake server and fake device storage. `server.answer`
 * decides what a request gets, and `saved` plays the account that a PATCH changes and a GET reads
 * back. The tests then compare up to three places: the store's state, the copy under a `navTabs`
 * key, and the bodies of the PATCH requests. Some tests leave a load or change unawaited on
 * purpose, to step in between the request and its answer.
 */
import { sentRequests, server } from '@/native/http/fake';
import type { HttpAnswer, HttpRequest } from '@/native/http/types';
import { storedItems } from '@/native/keyValue/fake';
import { settle } from '@/testing/answers';

import { resetInMemoryAccountState, setActiveViewerScope } from '../session/viewer';
import { defaultLayout, type NavTabKey } from './layout';
import { useNavPrefsStore } from './store';

/**
 * The function itself, not a snapshot: calling `prefs()` again after a change gives the new state.
 */
const prefs = useNavPrefsStore.getState;
const json = (body: object, status = 200): HttpAnswer => ({ status, body: JSON.stringify(body) });
const patches = () =>
  sentRequests.filter(({ method }) => method === 'PATCH').map(({ body }) => JSON.parse(String(body)));
/**
 * A key that isn't there reads as null, since the fallback text "null" is parsed too.
 */
const copy = (key: string) => JSON.parse(storedItems.get(key) ?? 'null');

/** The account's choice as the server holds it. */
let saved: Record<string, unknown>;
/**
 * Merges a PATCH into `saved` and answers both methods with the whole account, so a later GET
 * shows the change.
 */
const accept = ({ method, body }: HttpRequest) => {
  if (method === 'PATCH') Object.assign(saved, JSON.parse(String(body)));
  return json(saved);
};
/**
 * Fails changes alone; a GET still gets the account.
 */
const refuse = ({ method }: HttpRequest) => (method === 'PATCH' ? json({ detail: 'No.' }, 500) : json(saved));

// `accept` alters `saved` in place, so it needs a new object for each test. The request list is
// shared with the fake and therefore emptied, not replaced.
beforeEach(() => {
  resetInMemoryAccountState();
  storedItems.clear();
  sentRequests.length = 0;
  saved = { id: 1, navigationTabs: ['feed', 'running'], navLayout: ['home', 'feed', 'running', 'messages', 'profile'] };
  server.answer = accept;
});

describe('loading', () => {
  it("takes the account's choice from the server and keeps a copy", async () => {
    storedItems.set('navTabs.v1', '["notes"]');
    await prefs().load();
    expect(prefs()).toMatchObject({ tabs: ['feed', 'running'], layout: saved.navLayout, accountId: '1', loaded: true });
    // `load` doesn't wait for `writeCopy`. That same write removes `navTabs.v1` once the account
    // id is known, even though its "notes" was never used.
    await settle();
    expect(copy('navTabs.v2.1')).toEqual({ tabs: ['feed', 'running'], layout: saved.navLayout });
    expect(storedItems.has('navTabs.v1')).toBe(false);
  });

  // The missing half comes from the device's copy first, then from `defaultLayout`. In the first
  // row the kept order "profile feed" gains home in front and messages at the end. An empty
  // `navLayout` isn't nullish, so it goes to `normalizeLayout` as it is instead of falling back to
  // the copy.
  it.each<[string, Record<string, string>, object, string]>([
    [
      'the order this device keeps',
      { 'navTabs.v2.1': '{"tabs":["feed"],"layout":["profile","feed"]}' },
      { navigationTabs: ['feed'] },
      'home profile feed messages',
    ],
    ['the usual order', {}, { navigation_tabs: ['running', 'feed'] }, 'home running feed messages profile'],
    [
      'an order repaired from an empty one',
      {},
      { navigationTabs: ['feed'], navLayout: [] },
      'home feed messages profile',
    ],
  ])('fills up a choice without an order: %s', async (_, kept, answer, expected) => {
    for (const [key, value] of Object.entries(kept)) storedItems.set(key, value);
    saved = { id: 1, ...answer };
    await prefs().load();
    expect(prefs().layout.join(' ')).toBe(expected);
    // A repaired order is shown and kept on the device, but not sent back.
    expect(patches()).toEqual([]);
  });

  // The answer's ["home"] holds no section that can be chosen, so it counts as no choice. The
  // account's own copy goes before `navTabs.v1`. In the last row the copy belongs to account 2 and
  // the other text can't be parsed, which leaves the defaults.
  it.each<[string, Record<string, string>, NavTabKey[]]>([
    ["this account's", { 'navTabs.v2.1': '{"tabs":["notes"]}', 'navTabs.v1': '["explore"]' }, ['notes']],
    ['one made before the account was known', { 'navTabs.v1': '["explore"]' }, ['explore']],
    [
      'the usual one',
      { 'navTabs.v2.2': '["explore"]', 'navTabs.v1': 'no JSON' },
      ['feed', 'running', 'progress', 'workouts'],
    ],
  ])('gives an account without a choice, once, %s', async (_, kept, tabs) => {
    for (const [key, value] of Object.entries(kept)) storedItems.set(key, value);
    saved = { id: 1, navigationTabs: ['home'] };
    await prefs().load();
    // The first load has saved a choice by now, so this one finds it on the server and sends no
    // second PATCH.
    await prefs().load();
    expect(patches()).toEqual([{ navigationTabs: tabs, navLayout: defaultLayout(tabs) }]);
    expect(prefs()).toMatchObject({ tabs, loaded: true });
  });

  it("shows the bar that this device keeps for the viewer before the server's, also without an answer", async () => {
    storedItems.set('navTabs.v2.1', '{"tabs":["notes"]}').set('navTabs.v2.2', '{"tabs":["explore"]}');
    // The scope gives `load` the id before any answer, which makes it read the copy of account 1
    // and not that of account 2.
    setActiveViewerScope(1);
    server.answer = () => {
      expect(prefs().layout).toEqual(['home', 'notes', 'messages', 'profile']);
      return json({}, 503);
    };
    await prefs().load();
    setActiveViewerScope(null);
    expect(prefs()).toMatchObject({ tabs: ['notes'], loaded: true });
  });

  it('leaves the bar as it is when the server is out of reach', async () => {
    await prefs().load();
    server.answer = () => json({}, 503);
    await prefs().load();
    expect(prefs()).toMatchObject({ tabs: ['feed', 'running'], accountId: '1', loaded: true });
  });

  it.each(['reset', 'clearAccount'] as const)('applies to no other account after %s', async (change) => {
    // Runs up to its first await, so it has already noted the account that the next lines drop.
    const load = prefs().load();
    if (change === 'reset') resetInMemoryAccountState();
    else prefs().clearAccount();
    await load;
    expect(prefs()).toMatchObject({
      accountId: null,
      loaded: false,
      tabs: ['feed', 'running', 'progress', 'workouts'],
    });
    expect(patches()).toEqual([]);
  });

  // The requests queue up as 0: GET of `before`, 1: PATCH, 2: GET of `during`. Both loads must
  // drop their answer for different reasons: the bar has changed since the first began, and a save
  // was under way when the second did.
  it('leaves a change alone that is being saved', async () => {
    await prefs().load();
    const waiting: (() => void)[] = [];
    server.answer = (request) => {
      // Turned into text when the request arrives, so a GET released later still tells of the
      // account without "notes".
      const old = json(saved);
      return new Promise((resolve) => waiting.push(() => resolve(request.method === 'GET' ? old : accept(request))));
    };
    const before = prefs().load();
    await settle();
    const change = prefs().toggleTab('notes');
    const during = prefs().load();
    await settle();
    // Both loads end while the PATCH is still open.
    for (const answer of [waiting[0]!, waiting[2]!]) answer();
    await Promise.all([before, during]);
    expect(prefs()).toMatchObject({ tabs: ['feed', 'running', 'notes'], saving: true });
    waiting[1]!();
    await change;
    expect(prefs()).toMatchObject({ tabs: ['feed', 'running', 'notes'], saving: false });
  });
});

describe('changing', () => {
  beforeEach(() => prefs().load());

  it('shows a change at once and saves it', async () => {
    // Not awaited: `commit` shows the bar and sets `saving` before its first await, so the next
    // line sees both.
    const change = prefs().toggleTab('explore');
    expect(prefs()).toMatchObject({ tabs: ['feed', 'running', 'explore'], saving: true });
    // One change at a time.
    await prefs().moveTab('home', 1);
    await change;
    expect(patches()).toEqual([
      {
        navigationTabs: ['feed', 'running', 'explore'],
        navLayout: ['home', 'feed', 'running', 'explore', 'messages', 'profile'],
      },
    ]);
    expect(prefs().saving).toBe(false);
  });

  it('brings the former bar back, here and on the device, when the server refuses', async () => {
    const { tabs, layout } = prefs();
    server.answer = refuse;
    await expect(prefs().moveTab('feed', 1)).rejects.toMatchObject({ response: { status: 500 } });
    expect(prefs()).toMatchObject({ tabs, layout, saving: false });
    // Two copies are written without waiting, first the changed bar and then the former one; the
    // last must have landed.
    await settle();
    expect(copy('navTabs.v2.1')).toEqual({ tabs, layout });
  });

  // Only the first call changes anything, leaving "running" alone. The last section can't be
  // switched off, home has no place further left, and an empty list is no valid choice.
  it('sends nothing for a change that is none', async () => {
    await prefs().toggleTab('feed');
    await prefs().toggleTab('running');
    await prefs().moveTab('home', -1);
    await prefs().setTabs([]);
    expect(patches()).toHaveLength(1);
    expect(prefs().tabs).toEqual(['running']);
  });

  it('keeps a choice on this device when it is told to', async () => {
    // Here `setTabs` waits for the copy, so it can be read without `settle`.
    await prefs().setTabs(['notes'], { syncServer: false });
    expect(patches()).toEqual([]);
    expect(copy('navTabs.v2.1')).toEqual({ tabs: ['notes'], layout: ['home', 'notes', 'messages', 'profile'] });
    await prefs().reset();
    expect(saved.navigationTabs).toEqual(['feed', 'running', 'progress', 'workouts']);
  });

  // A choice for this device alone isn't held up by `saving`. It replaces the layout that the
  // refused change compares with, so the former bar isn't restored, though the call still rejects.
  it('undoes no later change with a refused one', async () => {
    server.answer = refuse;
    const refused = prefs().toggleTab('notes');
    await prefs().setTabs(['explore'], { syncServer: false });
    await expect(refused).rejects.toThrow();
    expect(prefs()).toMatchObject({ tabs: ['explore'], saving: false });
  });

  // `clearAccount` puts the initial layout in place, so the refused change no longer finds its own
  // and leaves the defaults standing.
  it("brings nobody else's bar back", async () => {
    server.answer = refuse;
    const change = prefs().toggleTab('notes');
    prefs().clearAccount();
    await expect(change).rejects.toThrow();
    expect(prefs()).toMatchObject({
      accountId: null,
      saving: false,
      tabs: ['feed', 'running', 'progress', 'workouts'],
    });
  });
});
