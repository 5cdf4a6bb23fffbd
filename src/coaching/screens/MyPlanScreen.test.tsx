/*
 * Renders the plan screen for a client whose assigned plan has a title but no days, and expects
 * both the title and a hint.
 */
import { act, render, screen } from '@testing-library/react';

import { server } from '@/native/http/fake';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { MyPlanScreen } from './MyPlanScreen';

jest.mock('expo-router', () => ({
  useFocusEffect: (effect: () => void) => jest.requireActual('react').useEffect(effect, [effect]),
}));
jest.mock('expo-router/js-tabs', () => ({
  BottomTabBarHeightContext: jest.requireActual('react').createContext(undefined),
}));

test('a plan that the trainer has only begun says what is still to come', async () => {
  startOver();
  // The plan comes without a list of days, and every other request gets an empty list.
  server.answer = ({ url }) => json(url.includes('my-plan') ? { id: 1, planDetail: { id: 2, title: 'Base' } } : []);
  render(<MyPlanScreen />);
  // Lets the faked answers arrive and render before the texts are looked for.
  await act(settle);
  screen.getByText('Base');
  screen.getByText('No training days yet');
});
