/*
 * Drives the diary screen through day changes, with a fake server and a clock that the tests set
 * by hand. The server builds its answer from the date in the request, so the name of a meal on
 * screen proves which day was loaded. Each test opens the screen, lets the answers settle, then
 * moves the clock, taps or writes to a store, and settles again before it looks.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';
import { sentRequests, server } from '@/native/http/fake';
import { json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useNutritionStore } from '../../store';
import { NutritionScreen } from './NutritionScreen';

// useRouter gives an empty object, so a tap that navigates would throw in these tests.
jest.mock('expo-router', () => ({
  router: {},
  // Runs on mounting and again whenever the callback changes, which is how a change of day loads
  // here. Jest lets a hoisted factory use outside variables only if their names begin with "mock",
  // hence the renamed import.
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
  useRouter: () => ({}),
}));

const dayOf = (url: string) => /date=([\d-]+)/.exec(url)?.[1];

/** Each day has one meal, which is called like it. */
const answer: typeof server.answer = ({ url }) => {
  const date = dayOf(url);
  if (url.includes('/summary/')) return json({ date });
  if (url.includes('/meals/')) return json([{ id: date, date, mealType: 'snack', name: `Meal of ${date}` }]);
  return json(url.includes('/slots/') ? [] : {});
};
const open = async () => {
  const opened = render(<NutritionScreen />);
  await act(() => settle(50));
  return opened;
};
/**
 * Without a zone the text is read as local time, so the clock stands at seven in the morning of
 * that day wherever the tests run. The clock has to move before the event, because the screen asks
 * for today's date when it hears of the return.
 */
const comeBackOn = async (day: string) => {
  jest.setSystemTime(new Date(`${day}T07:00`));
  await act(async () => void document.dispatchEvent(new Event('visibilitychange')));
  await act(() => settle(50));
};

let viewerId = 0;
beforeEach(() => {
  // The date is faked while timeouts and microtasks stay real, so waiting works without advancing
  // any timers.
  jest.useFakeTimers({ doNotFake: ['setTimeout', 'setInterval', 'queueMicrotask', 'nextTick', 'setImmediate'] });
  jest.setSystemTime(new Date('2027-03-04T22:00'));
  jest.spyOn(console, 'error').mockImplementation(() => {});
  startOver(++viewerId);
  server.answer = answer;
  useAuthStore.setState({ isLoggedIn: true });
});
afterEach(() => jest.useRealTimers());

it('moves "Today" along over night, and leaves a day that was chosen', async () => {
  await open();
  expect(screen.getByText('Meal of 2027-03-04')).toBeTruthy();
  await comeBackOn('2027-03-05');
  expect([screen.getByText('Today'), screen.getByText('Meal of 2027-03-05')]).toHaveLength(2);

  // From "Today", 2027-03-05, this goes to 2027-03-04. That day is not today, so the return on
  // 2027-03-06 must leave it alone.
  fireEvent.click(screen.getByLabelText('Day before'));
  await act(() => settle(50));
  await comeBackOn('2027-03-06');
  expect(screen.getByText('Meal of 2027-03-04')).toBeTruthy();
});

it('keeps the day that somebody is filling in past midnight, and calls it yesterday', async () => {
  await open();
  jest.setSystemTime(new Date('2027-03-05T00:01'));
  // Midnight has passed but no return was announced, so the day stays 2027-03-04 and only its
  // label changes.
  fireEvent.click(screen.getByLabelText('3 of 8 glasses'));
  await act(() => settle(50));
  expect([screen.getByText('Yesterday'), screen.getByText('Meal of 2027-03-04')]).toHaveLength(2);
  await comeBackOn('2027-03-05');
  expect(screen.getByText('Meal of 2027-03-05')).toBeTruthy();
});

it('goes to the day for which food was logged elsewhere', async () => {
  await open();
  fireEvent.click(screen.getByLabelText('Day before'));
  await act(() => settle(50));
  // The screen is on 2027-03-03 here. It follows once the store's mealsDate changes to 2027-03-04.
  await act(() => useNutritionStore.getState().fetchSummary('2027-03-04'));
  await act(() => settle(50));
  expect([screen.getByText('Today'), screen.getByText('Meal of 2027-03-04')]).toHaveLength(2);
});

it('says of a day without an answer neither that nothing was eaten nor what another one had', async () => {
  await open();
  server.answer = noAnswer;
  fireEvent.click(screen.getByLabelText('Day after'));
  // Looked up before anything settles: the meals of the day before must be gone in the very first
  // drawing.
  expect(screen.queryByText(/Meal of/)).toBeNull();
  await act(() => settle(50));
  expect(screen.queryByText(/Meal of|Nothing logged yet|Copy yesterday/)).toBeNull();
});

it('brings the usual foods to the device before somebody looks for them without reception', async () => {
  await open();
  const { known } = useNutritionStore.getState();
  expect(known).toMatchObject({ savedMeals: true, templates: true, recipes: true });
});

it('asks for nothing while its owner counts no calories', async () => {
  act(() => useProfileStore.setState({ nutritionTracking: false }));
  await open();
  // An empty array matches only an empty array here, so a single request would fail the test.
  expect([screen.getByText('Nutrition tracking is off'), sentRequests]).toMatchObject([{}, []]);
  await act(async () => {
    useProfileStore.setState({ nutritionTracking: true });
    await settle(50);
  });
  expect(useNutritionStore.getState().meals).toHaveLength(1);
});
