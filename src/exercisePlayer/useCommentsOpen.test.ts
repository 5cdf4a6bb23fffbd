/*
 * Checks when useCommentsOpen opens the comments, by rendering it with changing exercises while
 * exercise "2" stays the one asked for.
 */
import { act, renderHook } from '@testing-library/react';

import { normalizeExercise } from '@/exercises/records';
import { useCommentsOpen } from './useCommentsOpen';

test('comments open once by themselves, for the exercise that they are about', () => {
  const { result, rerender } = renderHook(
    ({ id, commentId }) => useCommentsOpen(normalizeExercise({ id }), { exerciseId: '2', commentId }),
    { initialProps: { id: '1', commentId: '5' } },
  );
  const isOpen = () => result.current[0];
  expect(isOpen()).toBe(false);
  rerender({ id: '2', commentId: '5' });
  expect(isOpen()).toBe(true);

  act(() => result.current[1](false));
  // Going to another exercise and back is no new reason to open: comment "5" has been used, and
  // only "6" counts again.
  rerender({ id: '3', commentId: '5' });
  rerender({ id: '2', commentId: '5' });
  expect(isOpen()).toBe(false);
  rerender({ id: '2', commentId: '6' });
  expect(isOpen()).toBe(true);
});
