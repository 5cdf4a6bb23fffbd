/*
 * Runs the coach's schedule against a fake server, with the real store and queue behind it. Each
 * test sets `server.answer`, renders the screen and works it through its buttons. Much of it
 * concerns the difference between an empty answer and no answer, and which day stays chosen as
 * weeks and nights go by.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { addDaysIso, localToday } from '@/core/localDate';
import { waitingActions } from '@/core/queue/state';
import { server } from '@/native/http/fake';
import { json, noAnswer } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { SessionsScreen } from './SessionsScreen';

// There is no navigator around the screen here, so focusing is replaced by a plain effect that
// runs on mount and whenever the callback changes.
jest.mock('expo-router', () => ({
  useFocusEffect: (effect: () => void) => jest.requireActual('react').useEffect(effect, [effect]),
  useRouter: () => ({}),
}));
jest.mock('expo-router/js-tabs', () => ({
  BottomTabBarHeightContext: jest.requireActual('react').createContext(undefined),
}));

const press = (name: string | RegExp) => act(async () => void fireEvent.click(screen.getByRole('button', { name })));
/**
 * Requests for anything but sessions, such as clients, get an empty list.
 */
const answerSessions = (sessions: object[]) => {
  server.answer = ({ url }) => json(url.includes('/sessions/') ? sessions : []);
};

beforeEach(() => startOver());

test('only an answer says that there are no sessions', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  server.answer = noAnswer;
  render(<SessionsScreen />);
  await screen.findByText("Your sessions can't be loaded");

  answerSessions([]);
  await press('Try again');
  await screen.findByText('No sessions scheduled');
});

test('shows the sessions of a day by their time, and keeps the day while the week moves on', async () => {
  const at = (clock: string) => ({ id: clock, status: 'upcoming', scheduledAt: `${localToday()}T${clock}:00` });
  // The later session comes first and the third lies in 2020, so the result shows both the sorting
  // and the choice of day.
  answerSessions([at('17:30'), at('09:00'), { ...at('08:00'), scheduledAt: '2020-01-01T08:00:00' }]);
  render(<SessionsScreen />);
  // The pattern is matched against an element's own text, “9:00”, while `textContent` includes
  // nested elements and so adds the “AM”.
  const clocks = async () => (await screen.findAllByText(/^\d+:\d\d$/)).map(({ textContent }) => textContent);
  expect(await clocks()).toEqual(['9:00 AM', '5:30 PM']);
  screen.getByRole('button', { name: /2 sessions$/, pressed: true });

  await press('Next week');
  // The chosen day is no longer on the strip, so no button is pressed, yet its two sessions are
  // still listed.
  expect(screen.queryByRole('button', { pressed: true })).toBeNull();
  expect(await clocks()).toHaveLength(2);
});

test('shows the new day when the app comes back after a night, unless another one was chosen', async () => {
  // Months count from 0, so this is May 4 at 22:00. The date is faked but the named timers stay
  // real, so that waiting still works.
  jest.useFakeTimers({ now: new Date(2027, 4, 4, 22), doNotFake: ['setTimeout', 'setImmediate', 'nextTick'] });
  answerSessions([]);
  render(<SessionsScreen />);
  const comeBack = (date: Date) => {
    jest.setSystemTime(date);
    // Stands for the app coming back to the front, which makes the screen look at the date again.
    return act(async () => void document.dispatchEvent(new Event('visibilitychange')));
  };
  await comeBack(new Date(2027, 4, 5, 6));
  screen.getByText('Wed, May 5');
  screen.getByText('May 5 – May 11');

  await press(/^Friday/);
  // Friday was chosen by hand, so the change from May 5 to May 6 must not move it.
  await comeBack(new Date(2027, 4, 6, 6));
  screen.getByText('Fri, May 7');
  jest.useRealTimers();
});

test('says where a session went that was moved to another day', async () => {
  const at = (day: string) => `${day}T09:00:00`;
  answerSessions([{ id: 1, status: 'upcoming', durationMinutes: 60, scheduledAt: at(localToday()) }]);
  render(<SessionsScreen />);
  await screen.findByText('No exercises');
  fireEvent.click(screen.getByText('Edit'));
  fireEvent.change(screen.getByLabelText('DATE'), { target: { value: '2099-03-02' } });
  fireEvent.click(screen.getByText('Save Changes'));
  // The session has left the day on show, so a notice names its new date and the day itself is
  // empty.
  await screen.findByText('Moved to Monday, Mar 2, 2099.');
  await screen.findByText('No sessions scheduled');
});

test('adds an exercise once, however often it is tapped', async () => {
  server.answer = ({ url }) => {
    if (url.includes('/exercises/search/')) return json([{ id: 7, name: 'Squat' }]);
    const session = { id: 1, status: 'upcoming', scheduledAt: `${localToday()}T09:00:00` };
    return json(url.includes('/sessions/') ? [session] : []);
  };
  render(<SessionsScreen />);
  await screen.findByText('No exercises');
  await press('Add exercise');
  const squat = await screen.findByRole('button', { name: 'Squat' });
  // Both clicks hit the same element with no waiting between them, before the search could have
  // closed.
  fireEvent.click(squat);
  fireEvent.click(squat);
  await screen.findByText('1 exercise');
  expect(waitingActions().filter(({ kind }) => kind.endsWith('.add'))).toHaveLength(1);
});

test('only an answer says that there were no sessions long ago', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  // Only requests with `to=`, those for earlier sessions, fail. The recent ones are answered, so
  // today counts as known.
  server.answer = ({ url }) => (url.includes('to=') ? noAnswer() : json([]));
  render(<SessionsScreen />);
  await screen.findByText('No sessions scheduled');
  // Five weeks are 35 days, the distance used for the old session below. Turning the weeks does
  // not change the chosen day, so the text for today remains.
  for (let week = 0; week < 5; week++) await press('Previous week');
  screen.getByText('No sessions scheduled');
  // Choosing a day on the old strip is what brings up the missing answer.
  await act(async () => void fireEvent.click(screen.getAllByRole('button', { name: /no sessions$/ })[0]!));
  await screen.findByText("Your sessions can't be loaded");

  const long = { id: 9, status: 'completed', scheduledAt: `${addDaysIso(localToday(), -35)}T09:00:00` };
  server.answer = ({ url }) => json(url.includes('to=') ? [long] : []);
  // The retry has to ask for the earlier sessions, since the recent ones are known already.
  await press('Try again');
  await screen.findByText('9:00');
});
