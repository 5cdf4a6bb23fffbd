/*
 * Plays a coach's way through the plans screen while it stays mounted: open a plan, visit other
 * routes, come back with a client. The faked router reads its place from one shared object, and
 * each move changes that object before rendering again.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { server } from '@/native/http/fake';
import { json } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { CoachingPlanScreen } from './CoachingPlanScreen';

/**
 * Jest lifts the mocks above this line and lets their factories use outer variables whose names
 * begin with mock.
 */
const mockAt = { segments: ['(tabs)', 'profile', 'coaching_plan'], params: {} };
jest.mock('expo-router', () => ({
  useFocusEffect: (effect: () => void) => jest.requireActual('react').useEffect(effect, [effect]),
  useLocalSearchParams: () => mockAt.params,
  useRouter: () => ({}),
  useSegments: () => mockAt.segments,
}));
jest.mock('expo-router/js-tabs', () => ({
  BottomTabBarHeightContext: jest.requireActual('react').createContext(undefined),
}));

test('who left a plan open for another section finds the list again, to assign one', async () => {
  startOver();
  server.answer = ({ url }) => json(url.endsWith('/plans/') ? [{ id: 1, title: 'Base' }] : []);
  const { rerender } = render(<CoachingPlanScreen />);
  const goTo = (segments: string[], params = {}) => {
    // Changed in place, because the faked hooks read this same object at the next render.
    Object.assign(mockAt, { segments, params });
    return act(async () => rerender(<CoachingPlanScreen />));
  };
  const edit = await screen.findByRole('button', { name: 'Edit Base' });
  await act(async () => void fireEvent.click(edit));
  // A conversation that lies over it takes nothing away.
  await goTo(['messages', '[id]']);
  screen.getByText('Add Training Day');

  await goTo(['(tabs)', 'home']);
  // The list with its assign button must be back, not the builder that was left open.
  await goTo(['(tabs)', 'profile', 'coaching_plan'], { clientId: '3', clientName: 'ana' });
  screen.getByRole('button', { name: 'Assign Base' });
});
