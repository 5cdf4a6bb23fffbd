import { useRef } from 'react';

import type { ClipPlayerHandle } from '@/native/videoView/types';

import { useCameraStore } from './cameraStore';
import type { ClipProps } from './widgets/Clip';

/** Plays the chosen part of the recording over and over. Null while there is none. */
export function useRepeatedClip(): ClipProps | null {
  const { originalVideoUri: uri, originalThumbnailUri: posterUri, startSec, endSec } = useCameraStore();
  const player = useRef<ClipPlayerHandle>(null);
  const isRewinding = useRef(false);

  const playFromStart = async () => {
    if (isRewinding.current) return;
    isRewinding.current = true;
    try {
      await player.current?.seek(startSec);
      await player.current?.play();
    } catch {
      // The screen was left meanwhile.
    } finally {
      isRewinding.current = false;
    }
  };
  if (!uri) return null;
  return {
    uri,
    posterUri,
    player,
    onLoad: () => void playFromStart(),
    onPosition: (seconds) => void (endSec > 0 && seconds >= endSec && playFromStart()),
    onEnd: () => void playFromStart(),
  };
}
