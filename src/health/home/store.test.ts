/*
 * Checks which panels are hidden for given interests, and that the default arrangement is stored
 * and sent once for each account. The second test runs the real store against a fake server and
 * counts the requests.
 */
import { setActiveViewerScope } from '@/core/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { json } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { DEFAULT_ORDER, recommendedHidden } from './panels';
import { useHomePrefsStore } from './store';

beforeEach(() => startOver());

// The lists are compared in order, so they follow the order in which recommendedHidden pushes. No
// sports at all hides no sport's panels: the second case loses just those for nutrition and
// weight.
test.each([
  [['cycling'], true, 'lose_fat', ['predictions', 'steps', 'race', 'running', 'weather', 'weekReview', 'lifting']],
  [[], false, '', ['predictions', 'steps', 'nutrition', 'consistency', 'weight']],
  [['mixed'], true, 'maintain', ['predictions', 'steps', 'weight']],
])('hides what says nothing to %p', (sports, nutritionTracking, fitnessGoal, hidden) =>
  expect(recommendedHidden({ sports, nutritionTracking, fitnessGoal })).toEqual(hidden),
);

test('arranges Home once for each account, also on a shared phone', async () => {
  server.answer = () => json({});
  const hints = { sports: ['running'], nutritionTracking: true };
  const { applyDefaults } = useHomePrefsStore.getState();
  await applyDefaults(hints);
  // The first call has kept a choice for this viewer, so this one returns before it sends
  // anything.
  await applyDefaults(hints);
  expect(sentRequests.map(({ body }) => JSON.parse(body as string))).toEqual([
    { homePanels: { order: DEFAULT_ORDER, hidden: recommendedHidden(hints) } },
  ]);
  // The kept choice now belongs to another viewer and doesn't count, which makes the second
  // request.
  setActiveViewerScope(2);
  await applyDefaults(hints);
  expect(sentRequests).toHaveLength(2);
});
