/*
 * Answers the requests for one's own foods one by one, to see when the hook lets them show.
 */
import { act, renderHook } from '@testing-library/react';

import { answerLater, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useOwnFoods } from './useOwnFoods';

beforeEach(() => startOver());

test('the last foods wait for what will stand above them', async () => {
  const waiting = answerLater();
  const { result } = renderHook(useOwnFoods);
  await act(() => settle());
  const answer = (path: string) =>
    act(async () => {
      waiting.find(({ url }) => url.includes(path))!.answer({ results: [{ id: 1, name: path }] });
      await settle();
    });
  await answer('/foods/recent/');
  await answer('/slots/');
  await answer('/templates/');
  await answer('/recipes/');
  // Four of five answers aren't enough: saved meals arriving later would push the recent foods
  // down.
  expect(result.current).toMatchObject({ isInPlace: false, isLoaded: false });
  await answer('/saved-meals/');
  expect(result.current.isInPlace).toBe(true);
  // Five answers of one record each make four foods, since slots aren't food.
  expect(result.current.own).toHaveLength(4);
});
