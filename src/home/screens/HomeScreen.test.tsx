/*
 * Renders the whole Home screen against a fake server and checks what somebody gets to see with
 * data, without any, and after a failure. `open` prepares the account, the answers and the first
 * render; the tests then read the screen and change the stores or press things. Navigation is
 * mocked, so a press ends in `mockPush`.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';
import { server } from '@/native/http/fake';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useHomePrefsStore } from '../preferences/store';
import { HomeScreen } from './HomeScreen';

/**
 * The prefix matters: Jest moves `jest.mock` calls to the top and lets their factories use only
 * outside variables whose names begin with `mock`.
 */
const mockPush = jest.fn();
// `mockPush` is called through a function here, because the factory may run before the constant
// has its value.
jest.mock('expo-router', () => ({
  router: { canDismiss: () => false, navigate: (to: object) => mockPush(to) },
  useRouter: () => ({ push: mockPush, navigate: mockPush }),
  useIsFocused: () => true,
  // Runs a focus effect as an ordinary one, as the screen counts as focused throughout. It runs
  // again whenever the callback is a new function.
  useFocusEffect: (effect: () => void) => jest.requireActual('react').useEffect(effect, [effect]),
}));
jest.mock('expo-router/js-tabs', () => ({
  BottomTabBarHeightContext: jest.requireActual('react').createContext(undefined),
}));

let viewers = 0;

/**
 * Null for `summary` makes the server fail with 503. The blank first name set here is why the
 * greeting uses the username.
 */
async function open(summary: object | null, plan: object = {}) {
  // The device keeps what it has answered to others.
  startOver(++viewers);
  useAuthStore.setState({ isLoggedIn: true });
  useProfileStore.setState({ firstName: ' ', username: 'ana', primarySport: 'cycling, running' });
  // Requests that no test cares about get a 404, so a panel with its own source simply has no
  // data.
  server.answer = ({ url }) => {
    if (url.includes('/home/summary/')) return summary ? json(summary) : json({}, 503);
    if (url.includes('/running/plan/')) return json(plan);
    return url.endsWith('/api/me/') ? json({}) : json({ detail: 'none' }, 404);
  };
  jest.spyOn(console, 'error').mockImplementation();
  render(<HomeScreen />);
  // Gives the answers time to arrive inside `act`, so that the tests start from a settled screen.
  await act(() => settle(50));
}

const running = {
  weekKm: 12.34,
  streak: { currentWeeks: 2 },
  records: { est5kS: null, longestKm: 16.77 },
  race: { raceLabel: 'City 10K', raceDate: '2027-02-14', daysToRace: 9, predictedTimeS: null, targetTimeS: 3000 },
};

// The race has a target but no prediction, so a dash stands for the time and there is no verdict.
// The score of 71.6 shows as 72.
test('shows what the day has to tell, and offers to set up the rest', async () => {
  await open({ running, nutrition: { todayCalories: 900, goalCalories: 0 }, readiness: { score: 71.6 } });
  screen.getByText('Welcome back, ana');
  screen.getByText('72');
  screen.getByText('longest 16.77 km');
  screen.getByText('City 10K · Feb 14, 2027');
  // Testing Library would otherwise collapse the double spaces around the dot, and the text
  // wouldn't match.
  screen.getByText('Predicted —  ·  target 50:00', { normalizer: (text) => text });
  expect(screen.queryByText('BEHIND')).toBeNull();
  const chips = () =>
    ['Week check-in', 'Bodyweight & goal', 'Lifting', 'Race predictions', 'Steps'].map(
      (name) => !!screen.queryByText(name),
    );
  expect(chips()).toEqual([true, true, true, true, false]);

  // Hiding a panel also withdraws the offer to set it up, and switching off nutrition tracking
  // removes its panel at once.
  act(() => useHomePrefsStore.getState().toggle('lifting'));
  act(() => useProfileStore.setState({ nutritionTracking: false }));
  expect(chips()).toEqual([true, true, false, true, false]);
  expect(screen.queryByText('NUTRITION TODAY')).toBeNull();

  fireEvent.click(screen.getByText('RUNNING THIS WEEK'));
  // The card goes through `router.navigate`, which the mock passes on to `mockPush`.
  expect(mockPush).toHaveBeenCalledWith({ pathname: '/(tabs)/running', params: {} });
});

// A readiness score and an empty heatmap don't count as data, so the invitation still shows.
test('invites who has no data yet, until their plan has something to say', async () => {
  const nothing = { readiness: { score: 80 }, heatmap: [] };
  await open(nothing);
  screen.getByText("Let's get your first data in");
  expect(screen.queryByText('STEPS')).toBeNull();
});

test('says that it failed, instead of waiting for ever', async () => {
  await open(null);
  // Trying again has to bring back the loading sign right away, before the server has answered.
  fireEvent.click(screen.getByRole('button', { name: 'Try again' }));
  expect(screen.getByRole('progressbar', { name: 'Loading' })).toBeTruthy();
});
