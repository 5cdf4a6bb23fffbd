import { useState } from 'react';

import type { Exercise } from '@/exercises/records';

interface OpenedWith {
  exerciseId?: string;
  commentId?: string;
}

/** Whether the comments show. They open by themselves, once, for the comment that the player was opened with. */
export function useCommentsOpen(exercise: Exercise | undefined, { exerciseId, commentId }: OpenedWith) {
  const [isOpen, setIsOpen] = useState(false);
  const [openedFor, setOpenedFor] = useState<string>();
  // Another exercise may stand in while that one is on its way.
  const isItsExercise = exercise && (!exerciseId || exercise.id === exerciseId);
  if (commentId && commentId !== openedFor && isItsExercise) {
    setOpenedFor(commentId);
    setIsOpen(true);
  }
  return [isOpen, setIsOpen] as const;
}
