/*
 * Renders the whole leagues screen against a fake server, with the router and the list replaced.
 * The server looks up its answers in a table that is filled anew before each test; a test changes
 * an entry between two presses to let the next load bring something else. `open` and `press` wait
 * until the answers have been drawn.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { clearJsonCache } from '@/core/cache/jsonCache';
import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';
import { server } from '@/native/http/fake';
import { storedItems } from '@/native/keyValue/fake';
import type { GrowingListProps } from '@/shell/lists/GrowingList';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { LeaguesScreen } from './LeaguesScreen';

/**
 * Jest moves its mocks above the imports and lets their factories use outside variables only if
 * the names begin with "mock".
 */
const mockRouter = { push: jest.fn() };
jest.mock('expo-router', () => ({ useRouter: () => mockRouter, useIsFocused: () => true }));
jest.mock('@/shell/lists/GrowingList', () => ({
  // The real one draws nothing where nothing has a size.
  GrowingList({ data, renderItem, onRefresh, ListHeaderComponent, ListEmptyComponent }: GrowingListProps<object>) {
    return (
      <>
        <button onClick={() => void onRefresh!()}>Pull</button>
        {ListHeaderComponent}
        {data!.map((item, index) => (
          <div key={index}>{renderItem!({ item, index, target: 'Cell' })}</div>
        ))}
        {data!.length === 0 && ListEmptyComponent}
      </>
    );
  },
}));

/**
 * `isMe` follows from the name: 'ana' is also the profile name set before each test.
 */
const athlete = (username: string, about: object = {}) => ({
  username,
  avatarUrl: '',
  level: 3,
  isMe: username === 'ana',
  rank: 1,
  xp: 40,
  zone: 'safe',
  ...about,
});
/**
 * Somebody without a seat in a league yet. Level 9 matters to the test of the level-up.
 */
const board = {
  tier: 'summit',
  week: { secondsRemaining: 600 },
  level: { level: 9, levelXp: 1, levelXpNeeded: 900 },
  today: { xp: 0, cap: 120, consistencyBonus: 0, entries: [] },
  me: null,
  standings: [] as object[],
};

let answers: Record<string, object | undefined>;
beforeEach(async () => {
  startOver();
  await clearJsonCache();
  jest.spyOn(console, 'error').mockImplementation(() => {});
  useAuthStore.setState({ isLoggedIn: true });
  useProfileStore.setState({ username: 'ana' });
  answers = { me: board, friends: { standings: [] }, runners: { standings: [] }, ack: {} };
  server.answer = ({ url }) => {
    // The path ends in a slash, so its last piece is empty and the name is the one before: "/me/"
    // gives 'me'. A name without an answer gets a 500.
    const answer = answers[new URL(url).pathname.split('/').at(-2)!];
    return answer ? json(answer) : json({}, 500);
  };
});

/**
 * Settling inside `act` lets React apply what the press has loaded before the test looks again.
 */
const press = (name: string, role = 'button') =>
  act(async () => {
    fireEvent.click(screen.getByRole(role, { name }));
    await settle();
  });
const open = async () => {
  render(<LeaguesScreen />);
  // Checked before any answer can have arrived: an unknown board must not pass for an empty one.
  expect(screen.queryByText('Your league starts with you')).toBeNull();
  await act(() => settle());
};

test('only an answer says that somebody has no league yet', async () => {
  // The board's request fails here while the friends and runners are answered.
  answers.me = undefined;
  await open();
  expect(screen.queryByText('Your league starts with you')).toBeNull();
  answers.me = board;
  await press('Try again');
  expect(screen.getByText('Your league starts with you')).toBeTruthy();
});

test("last week's result comes first, and a new level with the next answer", async () => {
  // Level 8 was seen last and the board says 9, so a level-up is due from the start, but the
  // ceremony takes its place.
  storedItems.set('levelup.lastSeen:ana', '8');
  const ceremony = { outcome: 'held', rank: 7, tier: 'summit', newTier: 'summit', xp: 210, km: 0, activeDays: 4 };
  answers.me = { ...board, ceremony };
  await open();
  expect(screen.getByRole('dialog', { name: 'Staying in Summit' })).toBeTruthy();
  await press('New week, go!');
  expect(screen.queryByRole('dialog')).toBeNull();

  // The next answer has no ceremony, so the level-up shows. Once it is closed, another answer with
  // level 9 must not bring it back.
  answers.me = board;
  await press('Pull');
  expect(screen.getByRole('dialog', { name: 'Level 9!' })).toBeTruthy();
  await press('Keep climbing');
  await press('Pull');
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('a row leads to its person, but not the own one; who only walked is no runner', async () => {
  // Two rows but one link, as the row of 'ana' is the own one. The zones differ between them,
  // which draws the promotion line.
  answers.me = { ...board, standings: [athlete('ben', { zone: 'promotion' }), athlete('ana', { rank: 2 })] };
  // The distance comes as text and one key in snake case, while the other runner's keys are in
  // camel case; both spellings have to be understood. Just 3 of the 5.2 km are verified, hence the
  // "self-reported" note.
  const ran = { km: '5.20', verified_km: 3, runs: 1 };
  answers.runners = { standings: [athlete('leila', ran), athlete('noah', { km: 0, verifiedKm: 0, runs: 0 })] };
  await open();
  expect(screen.getByText('▲ PROMOTION')).toBeTruthy();
  const links = screen.getAllByRole('link');
  expect(links).toHaveLength(1);
  fireEvent.click(links[0]!);
  expect(mockRouter.push).toHaveBeenCalledWith({ pathname: '/users/[username]', params: { username: 'ben' } });

  await press('Runners', 'tab');
  // 'noah' has 0 km and is left out, so the one link is that of 'leila'.
  expect(screen.getAllByRole('link')).toHaveLength(1);
  expect(screen.getByText('1 run · incl. self-reported')).toBeTruthy();
  expect(screen.getByRole('link').textContent).toContain('5.2 km');
  expect(screen.queryByText('▲ PROMOTION')).toBeNull();
});
