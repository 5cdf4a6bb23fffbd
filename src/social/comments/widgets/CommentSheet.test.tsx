/*
 * Runs the whole sheet against a fake server and fake storage, with the real comment store behind
 * it. Only the router and the list are replaced: the first to record where a press leads, the
 * second because it would draw nothing here. Most tests fill answers by path, open the sheet, let
 * the answers arrive and look at what is on the screen. State outside the components outlives a
 * cleanup within a test, and some tests build on that to open the sheet a second time.
 */
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { useEffect as mockUseEffect, useImperativeHandle as mockUseImperativeHandle } from 'react';

import { startConnectivityTracking } from '@/core/connectivity';
import { reloadOutboxForViewer, startOutboxAutoFlush } from '@/core/queue/store';
import { useAuthStore } from '@/core/session/store';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import { storedItems } from '@/native/keyValue/fake';
import type { GrowingListProps } from '@/shell/lists/GrowingList';
import { answerLater, json, noAnswerInTime, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { CommentSheet, type CommentSheetProps } from './CommentSheet';

/**
 * Jest lifts the mock factories above the imports and lets them use outside variables whose names
 * begin with "mock".
 */
const mockPush = jest.fn();
jest.mock('expo-router', () => ({
  router: { push: (path: string) => mockPush(path) },
  // Stands in as a plain effect, which runs again when it is given another function.
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
}));
const mockScrollToIndex = jest.fn();
jest.mock('@/shell/lists/GrowingList', () => ({
  // The real one draws nothing where nothing has a size.
  GrowingList({ ref, data, renderItem, ListEmptyComponent, ListFooterComponent }: GrowingListProps<{ id: string }>) {
    // The sheet scrolls only to rows that have a layout, so getLayout gives an object for each
    // index.
    mockUseImperativeHandle(ref, () => ({ scrollToIndex: mockScrollToIndex, getLayout: () => ({}) }) as never);
    if (!data?.length) return ListEmptyComponent;
    const rows = data.map((item, index) => <li key={item.id}>{renderItem!({ item, index, target: 'Cell' })}</li>);
    // Like the sheet's own list, it shows the footer only below rows; without rows the empty
    // component stands alone.
    return [...rows, <div key="footer">{ListFooterComponent}</div>];
  },
}));

/**
 * The least that the tests need of a comment as the server sends it; fields adds to it or replaces
 * parts.
 */
const comment = (id: string, fields: object = {}) => ({
  id,
  targetType: 'run_post',
  targetId: '7',
  author: { username: 'ben' },
  body: `Comment ${id}`,
  ...fields,
});

/**
 * Response bodies by path, without the query. A path that isn't in it gets a 404, which the sheet
 * takes for a deleted target.
 */
let answers: Record<string, unknown>;
beforeEach(() => {
  startOver();
  mockPush.mockReset();
  mockScrollToIndex.mockReset();
  useAuthStore.setState({ isLoggedIn: true });
  server.answer = async ({ url }) => {
    const { pathname } = new URL(url);
    return pathname in answers ? json(answers[pathname]) : json({}, 404);
  };
});

/**
 * Rendering inside an async act lets the effects and the late-loaded sheet get going before the
 * test continues.
 */
async function open(props: Partial<CommentSheetProps> = {}) {
  const callbacks = { onClose: jest.fn(), onCountChange: jest.fn() };
  await act(async () => {
    render(<CommentSheet visible targetType="run_post" targetId="7" {...callbacks} {...props} />);
  });
  return callbacks;
}
const answered = () => act(() => settle(50));

test('loads before it says that there is nothing', async () => {
  // Holds the request back, so the state before the first answer can be looked at.
  const waiting = answerLater();
  await open();
  await act(() => settle());
  screen.getByRole('progressbar', { name: 'Loading comments' });
  expect(screen.queryByText('No comments yet')).toBeNull();
  waiting[0]!.answer([]);
  await answered();
  screen.getByText('No comments yet');
});

// The two comments and the two replies of the first make 4. With a next page, 40 stays, as the
// larger number, and nothing is reported because the caller gave it. Without one, the 4 replaces
// the 40 and is reported. From 0, the loaded 4 is larger and is reported too.
test.each([
  ['what the caller knows, while there are more pages', 40, 'https://kavel.test/next', '40 comments', []],
  ['what is there, replies included, once all of it is known', 40, null, '4 comments', [[4]]],
  ['what is there, when that is more', 0, 'https://kavel.test/next', '4 comments', [[4]]],
])('counts %s', async (_, initialCount, next, text, reported) => {
  answers = { '/api/comments/': { results: [comment('1', { replyCount: 2 }), comment('2')], next } };
  const { onCountChange } = await open({ initialCount });
  await answered();
  screen.getByText(text);
  expect(onCountChange.mock.calls).toEqual(reported);
});

test('brings a reply into view with the others beside it, and lights it up', async () => {
  // Comment 4 is not among the loaded ones, so its parent is asked for first, and then the replies
  // of comment 2.
  answers = {
    '/api/comments/': [comment('1'), comment('2', { replyCount: 2 })],
    '/api/comments/4/': { parent_id: 2 },
    '/api/comments/2/replies/': [comment('3', { parentId: 2 }), comment('4', { parentId: 2 })],
  };
  await open({ focusCommentId: '4' });
  await screen.findByText('Comment 3');
  await waitFor(() => expect(mockScrollToIndex).toHaveBeenCalled());
  // The rows are then 1, 2, 3 and 4, so the reply has index 3. It is scrolled to once.
  expect(mockScrollToIndex.mock.calls).toEqual([[expect.objectContaining({ index: 3, viewPosition: 0.2 })]]);
});

test('brings what somebody has sent into view, also when the server is quicker than the device', async () => {
  const stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  // The answer repeats the client's id, by which the published comment can be matched with the one
  // that was queued.
  server.answer = ({ method, body }) =>
    method === 'POST'
      ? json(comment('9', { body: 'Hello', clientId: JSON.parse(body as string).client_id }))
      : json([comment('1')]);
  await open();
  await answered();
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Hello' } });
  fireEvent.click(screen.getByRole('button', { name: 'Send' }));
  await answered();
  screen.getByText('Hello');
  // What was just sent stands above Comment 1, hence index 0.
  expect(mockScrollToIndex.mock.calls).toEqual([[expect.objectContaining({ index: 0 })]]);
  stop.forEach((end) => end());
});

test('says that the others could not be loaded also to somebody who has written meanwhile', async () => {
  server.answer = noAnswerInTime;
  await open({ initialCount: 3 });
  await answered();
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Hello' } });
  fireEvent.click(screen.getByRole('button', { name: 'Send' }));
  await answered();
  screen.getByText('Hello');
  screen.getByText('The comments could not be loaded');
  server.answer = () => json([comment('1')]);
  // Finding a single button by this name also shows that the written comment isn't marked as
  // failed, since its row would then have one too.
  fireEvent.click(screen.getByRole('button', { name: 'Try again' }));
  await answered();
  screen.getByText('Comment 1');
  expect(screen.queryByText('The comments could not be loaded')).toBeNull();
});

test('says that something was deleted, and takes no comment on it', async () => {
  answers = { '/api/comments/': [comment('1')] };
  const onGone = jest.fn();
  await open({ onGone });
  await answered();
  // Takes the sheet away but leaves the store, so the second opening starts with Comment 1 still
  // kept.
  cleanup();
  // From here each path gives a 404.
  answers = {};
  await open({ onGone });
  await answered();
  screen.getByText('This was deleted');
  expect([screen.queryByText('Comment 1'), screen.queryByRole('textbox')]).toEqual([null, null]);
  expect(onGone).toHaveBeenCalledTimes(1);
});

test('leads visitors to the sign-in, and everybody to who has written', async () => {
  useAuthStore.setState({ isLoggedIn: false });
  answers = { '/api/comments/': [comment('1')] };
  const { onClose } = await open();
  await answered();
  // The sheet stays after each press because onClose is a mock and visible remains true, so all
  // three can be pressed in turn.
  for (const name of ['Like', 'Reply', 'Sign in to comment']) fireEvent.click(screen.getByRole('button', { name }));
  expect(mockPush.mock.calls).toEqual([['/auth/login'], ['/auth/login'], ['/auth/login']]);
  expect(onClose).toHaveBeenCalledTimes(3);
  expect(screen.queryByRole('textbox')).toBeNull();

  // An author's profile opens without a session.
  fireEvent.click(screen.getByRole('link', { name: 'Profile of ben' }));
  expect(mockPush).toHaveBeenLastCalledWith('/users/ben');
});

test('brings back what was being written when the app was closed, until it is sent', async () => {
  answers = { '/api/comments/': { results: [comment('1')] } };
  useAuthStore.setState({ hasChecked: true });
  const field = () => screen.getByLabelText<HTMLInputElement>('Write a comment');
  // Acts out a new start of the app: memory is reset while storage survives. The entries are
  // copied first and put back afterwards, so whatever the reset does to storage has no effect.
  const restart = async () => {
    cleanup();
    const left = [...storedItems];
    resetInMemoryAccountState();
    storedItems.clear();
    for (const [name, value] of left) storedItems.set(name, value);
    await open();
    await answered();
  };
  await open();
  await answered();
  fireEvent.click(screen.getByRole('button', { name: 'Reply' }));
  fireEvent.change(field(), { target: { value: 'At eight' } });
  // Gives the words time to reach storage before the restart copies it.
  await act(() => settle(510));
  await restart();
  expect(field().value).toBe('At eight');
  screen.getByText('Replying to @ben');

  fireEvent.click(screen.getByRole('button', { name: 'Send' }));
  await answered();
  // A second restart shows that sending also emptied the stored input, not just the field.
  await restart();
  expect(field().value).toBe('');
});
