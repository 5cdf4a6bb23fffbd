/*
 * Renders the whole screen against a fake server that knows no score for today, and checks that
 * the history decides which explanation appears. Nights are present in both cases; just the
 * earlier scores differ.
 */
import { act, render, screen } from '@testing-library/react';
import { useEffect } from 'react';

import { server } from '@/native/http/fake';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { WellnessScreen } from './WellnessScreen';

/**
 * An alias with this prefix, since a jest.mock factory may refer to outer variables named so.
 */
const mockUseEffect = useEffect;
// Without a navigator there is no focus, so the effect runs on mounting and again when it changes.
jest.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]) }));
jest.mock('expo-router/js-tabs', () => ({
  BottomTabBarHeightContext: jest.requireActual('react').createContext(undefined),
}));

/**
 * One list serves as scores and as nights, because the parser takes from each entry just the
 * fields it needs.
 */
const days = ['2027-03-04', '2027-03-05'].map((date) => ({ date, sleepMinutes: 425, score: 80 }));

let viewers = 0;
test.each([
  ['nights that have stopped to arrive stay to be seen', { scores: days, days }, 'Your last nights are missing', 1],
  ['who has never had a score is still being learned', { scores: [], days }, 'Still learning your baseline', 0],
])('%s', async (_, history, title, charts) => {
  // Each case starts over with a viewer number of its own.
  startOver(++viewers);
  server.answer = ({ url }) => json(url.includes('/history/') ? history : { score: null });
  render(<WellnessScreen />);
  await act(() => settle());
  screen.getByText(title);
  expect(screen.queryAllByText('LAST 2 DAYS')).toHaveLength(charts);
  expect(screen.queryAllByRole('table')).toHaveLength(charts);
  // Two nights are known in both cases, so the button to connect a watch must stay away.
  expect(screen.queryByText('Connect your watch')).toBeNull();
});
