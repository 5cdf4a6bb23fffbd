/*
 * Tests how Home's arrangement is computed, kept and shared. The first tests call the pure
 * functions of `panels`; the later ones drive the store against a fake server, the device's
 * storage and the queue of changes that still have to reach the profile. Viewers are switched in
 * between to show that each account has its own choice. Since `toggle` and `moveBy` return before
 * anything is saved, tests call `settle` before they look at what was kept.
 */
import { startConnectivityTracking } from '@/core/connectivity';
import { useProfileStore } from '@/core/profile/store';
import { reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { keyValue } from '@/native/keyValue';
import { answerLater, json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { completeChoice, DEFAULT_ORDER, movePanel, recommendedHidden } from './panels';
import { useHomePrefsStore } from './store';

// Keeps the app in the foreground for the whole run; subscribing hands back a function that does
// nothing.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const home = () => useHomePrefsStore.getState();
/**
 * Only PATCH requests carry a choice; the profile itself is read with GET.
 */
const sentChoices = () =>
  sentRequests.filter(({ method }) => method === 'PATCH').map(({ body }) => JSON.parse(body as string).homePanels);
/** What the profile has yet to hear of. */
const waitingChoices = () => useSocialOutbox.getState().entries.map(({ payload }) => payload);

/**
 * Clears what is in memory but not the device's storage, so that the next account meets what the
 * last one left there.
 */
const signInAs = (viewerId: number) => {
  resetInMemoryAccountState();
  setActiveViewerScope(viewerId);
};

beforeEach(() => startOver());

// Cycling alone hides both the running and the lifting panels, while no sports at all hides
// neither, as nothing is known then. The weight panel stays only with nutrition tracking and a
// goal such as `lose_fat`; `maintain` is not enough.
test.each([
  [['cycling'], true, 'lose_fat', ['predictions', 'steps', 'race', 'running', 'weather', 'weekReview', 'lifting']],
  [[], false, '', ['predictions', 'steps', 'nutrition', 'consistency', 'weight']],
  [['mixed'], true, 'maintain', ['predictions', 'steps', 'weight']],
])('hides what says nothing to %p', (sports, nutritionTracking, fitnessGoal, hidden) =>
  expect(recommendedHidden({ sports, nutritionTracking, fitnessGoal })).toEqual(hidden),
);

// The unknown key and the repeated one drop out. Readiness, first by default, goes to the front
// when missing, and other missing panels go to the end. An order that isn't an array counts as
// none.
test('completes a choice from before some panels existed', () => {
  const { order, hidden } = completeChoice({ order: ['race', 'gone', 'race'], hidden: ['steps', 'gone'] });
  expect(order).toEqual(['readiness', 'race', ...DEFAULT_ORDER.filter((key) => !['readiness', 'race'].includes(key))]);
  expect(hidden).toEqual(['steps']);
  expect(completeChoice({ order: 'all' })).toEqual({ order: DEFAULT_ORDER, hidden: [] });
});

test('moves a panel past listed ones only', () => {
  const order = ['race', 'nutrition', 'consistency', 'weight', 'steps'] as const;
  const listed = ['race', 'weight', 'steps'] as const;
  // The listed panels fill the places 0, 3 and 4. Moving race by one makes them weight, race,
  // steps, while the two unlisted panels stay at 1 and 2.
  expect(movePanel(order, listed, 'race', 1)).toEqual(['weight', 'nutrition', 'consistency', 'race', 'steps']);
  expect(movePanel(order, listed, 'race', 20)).toEqual(['weight', 'nutrition', 'consistency', 'steps', 'race']);
  // Must be the same array and not just an equal one, because `moveBy` compares by identity to see
  // whether there is anything to save.
  expect(movePanel(order, listed, 'race', -1)).toBe(order);
});

test('arranges Home once for each account, also on a shared phone', async () => {
  server.answer = () => json({});
  const hints = { sports: ['running'], nutritionTracking: true };
  await home().applyDefaults(hints);
  const [choice] = waitingChoices();
  expect(choice).toEqual({ order: DEFAULT_ORDER, hidden: recommendedHidden(hints) });
  // The device has a copy by now, so this call must change nothing. `toBe` below would notice even
  // an equal choice that was queued anew.
  await home().applyDefaults(hints);
  expect(waitingChoices()).toEqual([choice]);
  expect(waitingChoices()[0]).toBe(choice);
  signInAs(2);
  await home().applyDefaults(hints);
  // The second account finds no copy of its own and is arranged too, with just its own choice
  // waiting.
  expect(waitingChoices()).toEqual([choice]);
});

test('keeps a choice without reception, and for its owner only', async () => {
  server.answer = noAnswer;
  home().toggle('steps');
  // Far more places than there are, so the move stops at the top.
  home().moveBy('weather', -20);
  await settle();
  expect(home().order[0]).toBe('weather');

  signInAs(2);
  await home().load();
  // Neither the device nor the unreachable server has a choice for this account, so the defaults
  // show and nothing of the first one's.
  expect(home()).toMatchObject({ order: DEFAULT_ORDER, hidden: [] });
  signInAs(1);
  await home().load();
  expect(home().order[0]).toBe('weather');
  expect(home().hidden).toEqual(['steps']);
});

test('gives the profile the last of several changes, as soon as there is a connection', async () => {
  // Both are needed for the queue to send by itself; they are stopped at the end so they don't run
  // on into other tests.
  const stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  server.answer = noAnswer;
  home().toggle('race');
  home().toggle('league');
  await settle();
  server.answer = () => json({});
  // The queue picks its own moment to send, so this waits until it is empty instead of for a fixed
  // time.
  while (waitingChoices().length > 0) await settle();
  // Each change sends the full choice, so the last request also holds the first toggle.
  expect(sentChoices().at(-1).hidden).toEqual(['race', 'league']);
  for (const end of stop) end();
});

test("takes the profile's choice on a new phone, unless somebody was quicker", async () => {
  const answer = { home_panels: { order: ['steps'], hidden: [] } };
  server.answer = () => json(answer);
  await home().load();
  expect(home().order.slice(0, 2)).toEqual(['readiness', 'steps']);
  // What is kept is the completed choice, not the single panel that the server named.
  expect(await keyValue.getItem('homePrefs.v1')).toContain('"order":["readiness","steps"');

  startOver(2);
  const waiting = answerLater();
  const loading = home().load();
  // Lets the load get as far as its request, so that the toggle falls between question and answer.
  await settle();
  home().toggle('race');
  waiting[0]!.answer(answer);
  await loading;
  // The late answer must not undo the toggle, which has already marked the choice as known.
  expect(home()).toMatchObject({ order: DEFAULT_ORDER, hidden: ['race'] });
});

test('waits for no server where the device knows that Home was never arranged', async () => {
  server.answer = () => json({ username: 'ana' });
  // Leaves a profile without a panel choice in the device's cache, for `load` to find.
  await useProfileStore.getState().loadMe();
  await settle();
  answerLater();
  // Not awaited, since its request gets no answer. `loaded` can therefore only come from the
  // cached profile.
  void home().load();
  await settle(50);
  expect(home()).toMatchObject({ order: DEFAULT_ORDER, loaded: true });
});

test('arranges itself afresh by what the profile says', async () => {
  // `mixed` keeps the running and lifting panels in spite of cycling; without nutrition tracking,
  // its panels and the weight panel go.
  server.answer = () => json({ primary_sport: 'cycling, mixed', nutrition_tracking: false });
  home().moveBy('steps', -5);
  await home().applyRecommended();
  expect(home()).toMatchObject({
    order: DEFAULT_ORDER,
    hidden: ['predictions', 'steps', 'nutrition', 'consistency', 'weight'],
  });
  server.answer = noAnswer;
  await expect(home().applyRecommended()).rejects.toThrow();
  // Asking for a recommendation reads the profile but doesn't write it to the profile store.
  expect(useProfileStore.getState().nutritionTracking).toBe(true);
});
