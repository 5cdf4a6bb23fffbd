import { useEffect, useState } from 'react';

import { keyValue } from '@/native/keyValue';

/** The workout player remembers it under the same name. */
export const VIDEO_MUTED_KEY = 'videoMuted';

/** Whether films play without sound, which all players remember together. */
export function useVideoMuted(): [isMuted: boolean, toggle: () => void] {
  const [kept, setKept] = useState(false);
  /** A slow phone may tell of the last time after somebody has tapped. */
  const [chosen, setChosen] = useState<boolean | null>(null);
  const isMuted = chosen ?? kept;
  useEffect(() => {
    let isWanted = true;
    keyValue.getItem(VIDEO_MUTED_KEY).then(
      (stored) => {
        if (isWanted && stored !== null) setKept(stored === 'true');
      },
      (error: unknown) => console.warn('Failed to load mute state', error),
    );
    return () => {
      isWanted = false;
    };
  }, []);
  const toggle = () => {
    setChosen(!isMuted);
    keyValue
      .setItem(VIDEO_MUTED_KEY, String(!isMuted))
      .catch((error: unknown) => console.warn('Failed to save mute state', error));
  };
  return [isMuted, toggle];
}
