/*
 * Renders WorkoutSheets against the real store and a fake server, and checks what each kind of
 * sheet offers, sends and keeps. Most tests go through open(), which puts one workout into the
 * store and shows the sheet for it; names and press then read and operate the sheet by role.
 * Timers are fake by default, so the pause before a search is stepped through by hand. The last
 * test returns to real timers and renders the sheet itself, because its workout has to come from
 * the store with a temporary id.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';

import { sentRequests, server } from '@/native/http/fake';
import { answerLater, json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import type { Workout } from '../records';
import { useStore } from '../store';
import type { ListActions, OpenSheet } from './useCardActions';
import { WorkoutSheets } from './WorkoutSheets';

// Stands in for the whole router module: whatever is imported from it is undefined, so nothing
// rendered here may call it.
jest.mock('expo-router', () => ({}));

const onClose = jest.fn();
const legs: Workout = { id: '7', title: 'Legs', exercises: [], isOwner: true, mentionedUsernames: ['ben'] };

/**
 * Replaces all the store's workouts with this one, whose id must be '7' to match the sheet's
 * workoutId. The actions are an empty object, so the menu can be looked at here, but pressing one
 * of its entries would throw.
 */
function open(kind: OpenSheet['kind'], workout = legs, copyingId: string | null = null) {
  useStore.setState({ workouts: [workout] });
  const actions = {} as ListActions;
  return render(<WorkoutSheets kind={kind} workoutId="7" actions={actions} copyingId={copyingId} onClose={onClose} />);
}
const names = (role: string) => screen.queryAllByRole(role).map((element) => element.textContent);
/**
 * The async act lets promises started by the click settle before the test goes on.
 */
const press = (role: string, name: string) => act(async () => void fireEvent.click(screen.getByRole(role, { name })));

// The list of requests is shared by the tests and emptied in place, as an imported binding can't
// be assigned anew.
beforeEach(() => {
  jest.useFakeTimers();
  sentRequests.length = 0;
  onClose.mockReset();
});
afterEach(() => jest.useRealTimers());

const own = ['Add exercises', 'Remove exercises', 'Rename', 'Mention profiles'];
// Only isOwner true brings the four entries for editing and the word "Delete"; false and undefined
// give the same shorter menu.
test.each([
  [true, [...own, 'Share', 'Copy workout', 'Delete workout']],
  [false, ['Share', 'Copy workout', 'Remove mention']],
  // From the device, where nobody kept whose workout it is.
  [undefined, ['Share', 'Copy workout', 'Remove mention']],
])('with isOwner %s, the menu offers %j', (isOwner, labels) => {
  open('menu', { ...legs, isOwner });
  // Cuts off everything before the first letter, so that only the words of a label are compared.
  const signs = /^[^\p{L}]+/u;
  expect(names('button').map((label) => label?.replace(signs, ''))).toEqual(labels);
});

test('a workout that is being copied is not copied twice', () => {
  open('menu', legs, '7');
  expect(screen.getByRole('button', { name: 'Copying…' }).getAttribute('aria-disabled')).toBe('true');
});

describe('the mentions', () => {
  const type = (text: string) =>
    fireEvent.change(screen.getByLabelText('Search username…'), { target: { value: text } });
  const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

  test('are searched for after a pause, and the first eight are shown', async () => {
    const people = Array.from({ length: 9 }, (_, id) => ({ id, username: `mia${id}` }));
    server.answer = () => ({ status: 200, body: JSON.stringify({ results: people }) });
    open('mentions');
    // The letter stands for 200 ms and is then cleared, and another 300 ms pass without a request:
    // the pause starts over with each change, and an empty text isn't searched for.
    type('m');
    await wait(200);
    type('');
    await wait(300);
    expect(sentRequests).toEqual([]);

    // The spaces are trimmed before the search, and 250 ms are enough for it to be sent.
    type(' mia ');
    await wait(250);
    expect(sentRequests.map(({ url }) => url.replace(/.*\/api/, '/api'))).toEqual(['/api/users/search/?q=mia']);
    expect(names('checkbox')).toEqual(people.slice(0, 8).map(({ username }) => `@${username}`));

    // This answer is a bare array, the one above an object with results; the sheet has to read
    // both.
    server.answer = () => json([]);
    type('zoe');
    await wait(250);
    screen.getByText('Nobody is called “zoe”.');
  });

  test('are sent as they stand, and stay open with the reason when they are refused', async () => {
    jest.spyOn(console, 'error').mockImplementation(() => {});
    let isRefusing = true;
    // The order of the checks matters: a refused PUT must be caught before the general answers,
    // which would let it succeed.
    server.answer = ({ method, url }) => {
      if (method === 'PUT' && isRefusing) return json({ error: 'Nobody is called ben.' }, 400);
      if (url.includes('search')) return json([{ id: 1, username: 'mia' }]);
      return json(url.endsWith('/workouts/7/') ? legs : [legs]);
    };
    await act(() => useStore.getState().loadWorkouts());
    open('mentions');
    type('mia');
    await wait(250);
    await press('checkbox', '@mia');
    await press('button', 'Save');
    await wait(0);
    screen.getByText('Nobody is called ben.');
    expect(onClose).not.toHaveBeenCalled();

    isRefusing = false;
    // With both names taken off, the second PUT carries an empty list. Each request holds the
    // complete list of names, not the changes to it.
    await press('button', '@mia ✕');
    await press('button', '@ben ✕');
    await press('button', 'Save');
    await wait(0);
    expect(onClose).toHaveBeenCalledTimes(1);
    const bodies = sentRequests.filter(({ method }) => method === 'PUT').map(({ body }) => JSON.parse(body as string));
    expect(bodies).toEqual([{ usernames: ['ben', 'mia'] }, { usernames: [] }]);
  });
});

test('a title that was begun is there again, until it is saved or cancelled', async () => {
  const title = () => screen.getByLabelText<HTMLInputElement>('Workout title').value;
  const type = (text: string) => fireEvent.change(screen.getByLabelText('Workout title'), { target: { value: text } });
  const { unmount } = open('rename');
  type('Long legs');
  // Unmounting without Cancel is what keeps the draft; the same after Cancel finds the stored
  // title "Legs" again.
  unmount();
  const again = open('rename');
  expect(title()).toBe('Long legs');
  await press('button', 'Cancel');
  again.unmount();
  open('rename');
  expect(title()).toBe('Legs');
});

test('a title can be typed while the server gives a new workout its id', async () => {
  jest.useRealTimers();
  startOver();
  const waiting = answerLater();
  // Not awaited, since the answer is given only further down. The new workout is in the store at
  // once, under an id of its own.
  void useStore.getState().createBlankWorkout('Workout 1');
  const [made] = useStore.getState().workouts;
  // open() would overwrite the new workout and ask for '7'. The sheet keeps the first id
  // throughout, even after the server has answered with 12.
  render(
    <WorkoutSheets kind="rename" workoutId={made!.id} actions={{} as ListActions} copyingId={null} onClose={onClose} />,
  );
  const field = screen.getByLabelText('Workout title');
  fireEvent.change(field, { target: { value: 'Legs' } });
  await waitFor(() => expect(waiting).toHaveLength(1));
  await act(async () => {
    waiting[0]!.answer({ id: 12, title: 'Workout 1' });
    await settle();
  });
  expect(useStore.getState().workouts.map(({ id }) => id)).toEqual(['12']);
  // The very same element, not just an equal one: had the sheet been mounted anew when the id
  // changed, the typed text would be at risk.
  expect(screen.getByLabelText<HTMLInputElement>('Workout title')).toBe(field);
  expect(field.getAttribute('value')).toBe('Legs');
});
