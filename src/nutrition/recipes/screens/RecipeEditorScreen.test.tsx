/*
 * Renders the recipe editor against a fake server and checks which grams are sent when Save is
 * tapped while a row is still open. Each case types twice, then reads the body of the last
 * request.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect } from 'react';

import { sentRequests, server } from '@/native/http/fake';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { RecipeEditorScreen } from './RecipeEditorScreen';

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outside variables only if
 * their names begin with `mock`, hence this second name.
 */
const mockUseEffect = useEffect;
jest.mock('expo-router', () => ({
  router: { back: () => {}, canGoBack: () => true },
  useLocalSearchParams: () => ({ id: '3' }),
  useNavigation: () => ({ isFocused: () => true }),
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
}));

const beans = { name: 'Beans', grams: 80, per100g: { calories: 100 } };
const recipe = { id: 3, name: 'Chili', servings: 2, ingredients: [beans] };

beforeEach(async () => {
  startOver();
  server.answer = ({ method }) => json(method === 'GET' ? [recipe] : recipe);
  render(<RecipeEditorScreen />);
  await act(() => settle());
});

test.each([
  ['250', 250],
  ['', 80],
])('grams typed as "%s" are saved as %s, also when nobody confirms them', async (typed, grams) => {
  fireEvent.click(screen.getByText(/tap to adjust/));
  // An amount in between. With the field emptied afterwards, the 80 expected is the one from
  // before the typing, not this 2.
  fireEvent.change(screen.getByLabelText('Grams of Beans'), { target: { value: '2' } });
  fireEvent.change(screen.getByLabelText('Grams of Beans'), { target: { value: typed } });
  await act(async () => {
    fireEvent.click(screen.getByRole('button', { name: 'Save' }));
    await settle();
  });
  const saved = JSON.parse(sentRequests.at(-1)!.body as string) as typeof recipe;
  expect(saved.ingredients.map((one) => one.grams)).toEqual([grams]);
});
