import { useCallback, useRef, useState, type RefObject } from 'react';
import type { View } from 'react-native';

import type { CardListHandle } from '@/shell/lists/CardList.types';
import { useIsSettling } from '@/shell/useIsSettling';

/**
 * The countdown of a rest joins the open card below its sets, where the tab bar may cover it. `showRest` then scrolls so
 * far that the card's end shows, with the button for the next set. `covered` is what lies over the end of the list. While
 * `isMoving`, a tap would tick off another set than the one it was meant for.
 */
export function useRestInSight(list: RefObject<CardListHandle | null>, covered: number) {
  const frame = useRef<View>(null);
  const openCard = useRef<View>(null);
  const [moves, setMoves] = useState(0);
  const showRest = useCallback(
    (workoutId: string) => {
      // In the next frame the countdown stands in the card.
      requestAnimationFrame(() =>
        frame.current?.measureInWindow((_left, top, _width, height) =>
          openCard.current?.measureInWindow((_cardLeft, cardTop, _cardWidth, cardHeight) => {
            const room = height - covered - cardHeight;
            if (cardTop - top <= room) return;
            setMoves((count) => count + 1);
            list.current?.reveal(workoutId, { room, animated: true });
          }),
        ),
      );
    },
    [list, covered],
  );
  return { frame, openCard, showRest, isMoving: useIsSettling(moves) };
}
