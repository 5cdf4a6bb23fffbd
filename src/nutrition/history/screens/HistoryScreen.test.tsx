/*
 * Checks that the history screen shows only answers to the range now chosen, and that it doesn't
 * take a failure for an empty history. Requests are held back, so each test decides when and in
 * what order they are answered.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect } from 'react';

import { clearJsonCache } from '@/core/cache/jsonCache';
import { answerLater, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { HistoryScreen } from './HistoryScreen';

const mockUseEffect = useEffect;
jest.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]) }));

const NONE = 'No meals logged in this period yet.';
const day = { date: '2027-03-05', calories: 2000 };
let waiting: ReturnType<typeof answerLater>;
/**
 * The latest request for that range, since trying again asks for the same one twice.
 */
const asked = (days: number) => waiting.filter(({ url }) => url.includes(`history/?days=${days}`)).at(-1)!;
const after = (step: () => void) =>
  act(async () => {
    step();
    await settle();
  });
const choose = (name: string) => after(() => fireEvent.click(screen.getByRole('button', { name })));

beforeEach(async () => {
  startOver();
  await clearJsonCache();
  waiting = answerLater();
  render(<HistoryScreen />);
  await act(() => settle());
});

// The answer for 90 days arrives after the switch to a year and must not be drawn. The year's 100
// and 103 then average 101.5, shown as "102g".
test('a late answer to an earlier range waits for its turn', async () => {
  await choose('1y');
  await after(() => asked(90).answer({ results: [day] }));
  expect(screen.queryByText('days logged')).toBeNull();
  await after(() =>
    asked(365).answer({
      results: [
        { ...day, proteinG: 100 },
        { ...day, proteinG: 103 },
      ],
    }),
  );
  expect(screen.queryByText('102g')).not.toBeNull();
});

// The text must be missing both while waiting and after a lost request. It appears once an empty
// list has really come back.
test('only an answer says that there are no meals', async () => {
  expect(screen.queryByText(NONE)).toBeNull();
  await after(() => asked(90).lose());
  expect(screen.queryByText(NONE)).toBeNull();
  await choose('Try again');
  await after(() => asked(90).answer({ results: [] }));
  expect(screen.queryByText(NONE)).not.toBeNull();
});
