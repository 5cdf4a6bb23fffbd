/*
 * Holds a spinner back until a wait has passed: a timer started on mounting sets one flag, and
 * until then nothing is drawn.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';

import type { Ink } from '@/shell/widgets/look/ink';
import { Spinner } from '@/shell/widgets/Spinner';

/** For a film that comes sooner, a spinner would only flash. */
const DELAY_MS = 350;

interface LateSpinnerProps {
  delayMs?: number;
  color?: Ink;
}

export function LateSpinner({ delayMs = DELAY_MS, color = 'text' }: LateSpinnerProps) {
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLate(true), delayMs);
    // Unmounting clears the timer, so with the usual delay a film that is ready after 200 ms shows
    // no spinner at all.
    return () => clearTimeout(timer);
  }, [delayMs]);
  return (
    isLate && (
      <View role="progressbar" aria-label="Loading the video">
        <Spinner size={44} color={color} />
      </View>
    )
  );
}
