/*
 * Drives the two-stage sign-up through its rendered fields and buttons, with navigation, the leave
 * guard and the router mocked. The stores are the real ones, but their actions are swapped for
 * shared mock functions that the tests script and inspect. Parameters have to be set before
 * rendering, because the screen takes the token only as its first state. Time is fake, so the
 * pause before a trainer search passes only when a test moves the clock.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { useCoachingStore } from '@/coaching/store';
import { ApiRequestError } from '@/core/api/client';
import { useAuthStore } from '@/core/session/store';
import { startOver } from '@/shell/navigation';

import { RegisterScreen } from './RegisterScreen';

jest.mock('@/shell/navigation', () => ({ startOver: jest.fn() }));
/**
 * The guard's way back while the guard is on, null while it is off; a test calls it to play the
 * step back. Jest lifts the mock factories above the imports and lets them use outer variables
 * only if their names begin with `mock`.
 */
let mockStepBack: (() => void) | null;
/** Otherwise the second stage would hold it back. */
const mockLeave = jest.fn();
jest.mock('@/shell/useLeaveGuard', () => ({
  useLeaveGuard: (isOn: boolean, ask: () => void) => {
    // Set anew on each render, so it follows the stage the screen is in now.
    mockStepBack = isOn ? ask : null;
    return (go: () => void) => {
      mockLeave();
      go();
    };
  },
}));
let mockParams = {};
jest.mock('expo-router', () => ({
  useLocalSearchParams: () => mockParams,
  // Here the screen counts as in front from its mount on, and the effect runs again whenever the
  // callback is a new one. The factory may not touch imports, hence `requireActual`.
  useFocusEffect: (effect: () => void) => jest.requireActual('react').useEffect(effect, [effect]),
}));

/**
 * The screen shows this as "username: This name is taken.", the field's name before its message.
 */
const refusal = new ApiRequestError('failed', { status: 400, data: { username: ['This name is taken.'] } });
const session = { startEmailSignup: jest.fn(), completeEmailSignup: jest.fn() };
const coaching = { findCoaches: jest.fn(), linkByUsername: jest.fn() };
const vera = { id: 3, username: 'coach', displayName: 'Vera Vogel' };

const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);
const type = (label: string, text: string) => fireEvent.change(field(label), { target: { value: text } });
/**
 * The async `act` lets promises set off by the press settle before the next line looks at the
 * screen.
 */
const press = (name: string | RegExp) => act(async () => screen.getByRole('button', { name }).click());
/**
 * The async variant also runs promise callbacks between timers, so a mocked search answer arrives
 * within the wait.
 */
const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

function fillAccount() {
  type('Username', 'Fit_Run');
  type('Password', 'longenough');
  type('Confirm password', 'longenough');
}

beforeEach(() => {
  jest.useFakeTimers();
  // This drops return values and queued answers too, so the defaults have to be set after it.
  jest.resetAllMocks();
  mockParams = {};
  // The stores outlive a single test. `isLoading` must be false, or the screen ignores each
  // attempt to continue or create.
  useAuthStore.setState({ hasChecked: true, isLoggedIn: false, isLoading: false, ...session });
  useCoachingStore.setState(coaching);
  session.startEmailSignup.mockResolvedValue({ flowToken: 'flow', email: 'ana@kavel.test' });
  coaching.findCoaches.mockResolvedValue([vera]);
  // A link that never ends keeps nobody waiting.
  coaching.linkByUsername.mockReturnValue(new Promise(() => {}));
});
afterEach(() => jest.useRealTimers());

it('leads from an address to an account with a trainer', async () => {
  render(<RegisterScreen />);
  type('Email', ' Ana@kavel.test ');
  await press('Continue');
  // The address is typed, but nothing goes out until the box is ticked.
  expect(session.startEmailSignup).not.toHaveBeenCalled();
  fireEvent.click(screen.getByRole('checkbox'));
  await press('Continue');
  // Only the spaces around it are cut. The lower-case address on the next stage comes from the
  // mocked answer.
  expect(session.startEmailSignup).toHaveBeenCalledWith('Ana@kavel.test');

  screen.getByText('ana@kavel.test');
  fillAccount();
  expect(field('Username').value).toBe('fit_run');
  await press(/^Have a trainer/);
  type('Search trainer by @username', '@co');
  await wait(400);
  await press(/Vera Vogel/);

  // Refuses once only: the second press gets the bare mock's undefined, which counts as success.
  session.completeEmailSignup.mockRejectedValueOnce(refusal);
  await press('Create account');
  screen.getByText('username: This name is taken.');
  expect(startOver).not.toHaveBeenCalled();

  type('Username', 'fit_run2');
  await press('Create account');
  expect(session.completeEmailSignup).toHaveBeenLastCalledWith({
    flowToken: 'flow',
    username: 'fit_run2',
    password: 'longenough',
  });
  // The link is made by username, not by the display name on the pressed row.
  expect(coaching.linkByUsername).toHaveBeenCalledWith('coach');
  expect(startOver).toHaveBeenCalledWith('/auth/onboarding');
});

it('goes on with a sign-up that a link brings, and loses nothing on the way back to the address', async () => {
  mockParams = { token: 'from-link' };
  session.completeEmailSignup.mockRejectedValue(refusal);
  render(<RegisterScreen />);
  fillAccount();
  await press('Create account');
  expect(session.completeEmailSignup).toHaveBeenCalledWith(expect.objectContaining({ flowToken: 'from-link' }));

  act(() => mockStepBack!());
  screen.getByText('username: This name is taken.');
  // The first stage has nothing to guard, so stepping back turns the guard off.
  expect(mockStepBack).toBeNull();
  type('Email', 'ana@kavel.test');
  fireEvent.click(screen.getByRole('checkbox'));
  await press('Continue');
  // The form lives in the screen, above both stages, so it survives the change from one to the
  // other.
  expect(field('Username').value).toBe('fit_run');
  expect(field('Confirm password').value).toBe('longenough');
});

it('searches trainers after a pause, and shows no answer to an older question', async () => {
  mockParams = { token: 'from-link' };
  render(<RegisterScreen />);
  await press(/^Have a trainer/);
  const search = (text: string) => type('Search trainer by @username', text);

  search('@v');
  await wait(1000);
  search('@ve');
  await wait(399);
  expect(coaching.findCoaches).not.toHaveBeenCalled();

  // The promise's executor assigns this at once, which TypeScript can't see, hence the `!`.
  let answerSlowly!: (trainers: object[]) => void;
  coaching.findCoaches.mockReturnValueOnce(new Promise((resolve) => (answerSlowly = resolve)));
  await wait(1);
  coaching.findCoaches.mockResolvedValueOnce([]);
  search('vex');
  expect(screen.queryByText(/^No trainers found/)).toBeNull();
  await wait(400);
  expect(coaching.findCoaches.mock.calls.map(([query]) => query)).toEqual(['ve', 'vex']);
  // The answer for "ve" arrives after the one for "vex" and must not replace it.
  await act(async () => answerSlowly([vera]));
  expect(screen.queryByText('Vera Vogel')).toBeNull();
  screen.getByText('No trainers found for "@vex"');

  // A failed search knows nothing about trainers, so it must not say that there are none.
  coaching.findCoaches.mockRejectedValueOnce(new Error('offline'));
  search('vexx');
  await wait(400);
  expect(screen.queryByText(/^No trainers found/)).toBeNull();
});

it.each([{}, { token: 'from-link' }])('makes no second account for somebody whose session is found: %j', (params) => {
  mockParams = params;
  useAuthStore.setState({ hasChecked: false });
  render(<RegisterScreen />);
  expect(startOver).not.toHaveBeenCalled();
  // Both change in one update, as the screen looks at `isLoggedIn` only once `hasChecked` is true.
  act(() => useAuthStore.setState({ hasChecked: true, isLoggedIn: true }));
  expect(startOver).toHaveBeenCalledWith('/workouts/live_feed');
  expect(mockLeave).toHaveBeenCalled();
});
