import { useRef, useState, type RefObject } from 'react';

import type { ClipPlayerHandle } from '@/native/videoView/types';

import { useCameraStore } from './cameraStore';
import { moveMarker, nearestMarker, storedRange, withDuration, type Marker, type TrimRange } from './trimRange';

/** The range while it is being chosen, and the player that shows it. Nothing is stored before "Use clip". */
export function useTrimming(player: RefObject<ClipPlayerHandle | null>) {
  const [range, setRange] = useState(() => storedRange(useCameraStore.getState()));
  const [held, setHeld] = useState<Marker | null>(null);
  const [isPreviewing, setIsPreviewing] = useState(false);
  /** Asked again after a wait, in which the person may have changed their mind. */
  const wantsPreview = useRef(false);

  const preview = (isWanted: boolean) => {
    wantsPreview.current = isWanted;
    setIsPreviewing(isWanted);
  };
  const showStart = async ({ start }: TrimRange = range) => player.current?.seek(start / 1000);
  const stop = () => {
    preview(false);
    player.current?.pause();
    void showStart();
  };
  const play = async () => {
    preview(true);
    await showStart();
    // A player that is stopped before it began says so by rejecting.
    if (wantsPreview.current) await player.current?.play().catch(() => {});
  };
  const move = (marker: Marker, time: number) => {
    preview(false);
    player.current?.pause();
    const next = moveMarker(range, marker, time);
    setRange(next);
    void showStart(next);
  };

  return {
    range,
    held,
    isPreviewing,
    setDuration(durationSec: number) {
      const next = withDuration(range, durationSec * 1000);
      setRange(next);
      void showStart(next);
    },
    followPosition(seconds: number) {
      if (isPreviewing && seconds * 1000 >= range.end) stop();
    },
    stop,
    togglePreview() {
      if (isPreviewing) stop();
      else if (range.duration > 0) void play();
    },
    move,
    grab(time: number) {
      const marker = nearestMarker(range, time);
      setHeld(marker);
      move(marker, time);
    },
    /** Without showing each picture on the way, which no player keeps up with. */
    drag(time: number) {
      if (held) setRange(moveMarker(range, held, time));
    },
    release() {
      setHeld(null);
      void showStart();
    },
  };
}
