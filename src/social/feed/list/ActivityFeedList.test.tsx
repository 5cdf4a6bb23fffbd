/*
 * Renders the feed list against a fake server and checks what somebody sees. One test follows a
 * comment from its refusal to a successful retry, the other a feed that has to be asked for again
 * after a follow. Both use the real stores, so `startOver` comes first in each, and both wait with
 * `settle` for answers to arrive.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { startConnectivityTracking } from '@/core/connectivity';
import { reloadOutboxForViewer, startOutboxAutoFlush } from '@/core/queue/store';
import { useAuthStore } from '@/core/session/store';
import { server } from '@/native/http/fake';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';
import { useCommentStore } from '@/social/comments/store';

import { useActivityFeedStore } from '../store';
import { ActivityFeedList } from './ActivityFeedList';

// Focus is played by a plain effect, so the screen counts as focused from its first render. The
// prefix in `mockUseEffect` is needed: jest lifts this call above the imports and lets its factory
// use only outside names that begin with `mock`.
jest.mock('expo-router', () => ({
  useRouter: () => ({}),
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
}));

it('tells of a comment that was refused, also when its post is gone, until it is sent after all', async () => {
  startOver();
  useAuthStore.setState({ isLoggedIn: true });
  // The feed stays empty, so post 7 has no card, and the notice must show without one.
  server.answer = ({ method }) =>
    method === 'POST' ? json({ detail: 'This post was deleted.' }, 404) : json({ results: [] });
  // Each gives back a function that ends it; they are called last, so that nothing runs on into
  // the next test.
  const stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  render(<ActivityFeedList topInset={0} />);
  await act(async () => {
    await useCommentStore.getState().createComment('run_post', '7', 'See you there');
    await settle(50);
  });
  screen.getByText('Your comment “See you there” isn’t posted.');
  screen.getByText('This post was deleted.');

  server.answer = ({ method }) => json(method === 'POST' ? { id: '9', targetId: '7' } : { results: [] });
  fireEvent.click(screen.getByRole('button', { name: 'Try again' }));
  await act(() => settle(50));
  expect(screen.queryByText(/See you there/)).toBeNull();
  stop.forEach((end) => end());
});

it('asks for the posts of somebody whom the server follows only now', async () => {
  startOver();
  useAuthStore.setState({ isLoggedIn: true });
  const caption = (text: string) => json({ results: [{ id: text, kind: 'text', caption: text }] });
  server.answer = () => caption('Mine');
  render(<ActivityFeedList topInset={0} />);
  await act(() => settle(50));
  server.answer = () => caption('Theirs');
  // Nothing here calls `refresh` by hand: the new answer can only show if noting the follow makes
  // the list ask again.
  act(() => useActivityFeedStore.getState().noteFollow('ben', true));
  await act(() => settle(50));
  screen.getByText('Theirs');
});
