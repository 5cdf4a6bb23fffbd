/*
 * Runs the short goal form against a fake server and checks what is sent, what is shown and
 * whether the screen closes. The cases cover a goal that arrives after the first taps, the notes
 * about too few runs or days, and a plan that fails to turn off.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { addDaysIso, localToday } from '@/core/localDate';
import { sentRequests, server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { answerLater, json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { RunGoalSetup } from './RunGoalSetup';

const mockBack = jest.fn();
// Jest lifts this call above the imports, so `mockBack` may be named in here only because it
// starts with "mock". The arrow around it puts off reading it until a test goes back.
jest.mock('expo-router', () => ({
  useRouter: () => ({}),
  useNavigation: () => ({ isFocused: () => true }),
  router: { back: () => mockBack(), canGoBack: () => true },
}));

/**
 * Lies ahead, because `formOf` would drop a day that has passed and the form would then lack its
 * date.
 */
const nextMonth = addDaysIso(localToday(), 30);
const goal = { goalType: 'race', raceDistanceM: 10000, raceDate: nextMonth, targetTimeS: 3000, enabled: true };
const dialog = () => useDialogStore.getState().config;
/**
 * Waits inside `act` until the requests and updates that the click set off have settled.
 */
const press = (name: string | RegExp, role = 'button') =>
  act(async () => {
    fireEvent.click(screen.getByRole(role, { name }));
    await settle();
  });
const isChosen = (name: RegExp) => screen.getByRole('radio', { name }).getAttribute('aria-checked') === 'true';

beforeEach(() => {
  startOver();
  mockBack.mockReset();
  useDialogStore.getState().close();
});

test('a goal that arrives late fills only what is untouched', async () => {
  // Holds the first request, the one for the plan, open while the form is already being filled in.
  const waiting = answerLater();
  render(<RunGoalSetup />);
  await press(/^Marathon/, 'radio');
  await press('Running only');
  await act(async () => {
    waiting[0]!.answer({ goal });
    await settle();
  });
  expect(isChosen(/^Marathon/)).toBe(true);
  server.answer = () => json({ goal });
  await press('Start training');
  const { url, body } = sentRequests.at(-1)!;
  expect(url).toMatch(/plan\/setup\/$/);
  // The marathon and "Running only" come from the taps, the day and the 3000 seconds from the late
  // goal. `client_date` isn't part of what `goalRequest` builds; it is added on the way out.
  expect(JSON.parse(body as string)).toEqual({
    goal_type: 'race',
    race_distance_m: 42195,
    race_date: nextMonth,
    runs_per_week: null,
    target_time_s: 3000,
    include_strength: false,
    client_date: localToday(),
  });
  expect(mockBack).toHaveBeenCalledTimes(1);
});

// An empty list of days counts as 7, so only the row with three days falls below the 4 that a
// marathon needs.
test.each([
  ['too few runs', [], '2', /^2 runs a week are too few for this race: pick 4 or more/],
  ['too few days', [2, 5, 6], 'Auto', /^Your 3 days a week are too few for this race/],
  ['enough of both', [], '4', null],
])('a marathon with %s', async (_, availableDays, runs, note) => {
  server.answer = () => json({ goal: { ...goal, availableDays } });
  render(<RunGoalSetup />);
  await act(() => settle());
  // The stored goal is a 10K, for which no fewest number is set.
  expect(screen.queryByText(/too few/)).toBeNull();
  await press(/^Marathon/, 'radio');
  await press(runs);
  const shown = screen.queryByText(/too few/)?.textContent ?? null;
  expect(shown).toEqual(note && expect.stringMatching(note));
});

test('a plan that could not be turned off keeps the screen, and says so', async () => {
  server.answer = () => json({ goal });
  render(<RunGoalSetup />);
  await act(() => settle());
  const turnOff = async () => {
    await press('Turn off plan');
    await act(async () => {
      // The second button of the dialog is "Turn off"; the first is "Cancel".
      dialog()!.buttons[1]!.onPress!();
      await settle();
    });
  };
  server.answer = () => json({}, 500);
  await turnOff();
  expect(dialog()).toMatchObject({ title: 'Error', message: 'Could not turn off the plan.' });
  expect(mockBack).not.toHaveBeenCalled();
  server.answer = () => json({ goal: { ...goal, enabled: false } });
  // Works again after the failure, which shows that the button was not left locked.
  await turnOff();
  expect(mockBack).toHaveBeenCalledTimes(1);
});
