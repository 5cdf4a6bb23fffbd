import { useCallback, useRef } from 'react';
import { useFocusEffect } from 'expo-router';

/** Whether somebody still looks at this screen. Who has gone elsewhere during a long wait must not be led away from there. */
export function useIsHere(): () => boolean {
  const isHere = useRef(false);
  useFocusEffect(
    useCallback(() => {
      isHere.current = true;
      return () => {
        isHere.current = false;
      };
    }, []),
  );
  return useCallback(() => isHere.current, []);
}
