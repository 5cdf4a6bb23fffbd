import { useEffect, useRef, useState } from 'react';

import type { RecorderCamera } from './useCamera.types';

/** A press that comes sooner is the second half of the double tap that began the recording. */
const SHORTEST_MS = 1000;

/** What a camera does while it records. */
interface Running<Recorded> {
  /** Comes after `stop`, and also when the camera is lost or the time is up. */
  recorded: Promise<Recorded>;
  stop(): void;
}

export interface Recording<Recorded> extends Pick<RecorderCamera, 'phase' | 'seconds'> {
  start(begin: () => Running<Recorded>): void;
  stop(): void;
}

export function useRecording<Recorded>(
  onRecorded: (recorded: Recorded) => void,
  onFail: (error: Error) => void,
): Recording<Recorded> {
  const running = useRef<Running<Recorded>>(null);
  const [phase, setPhase] = useState<RecorderCamera['phase']>('ready');
  const [startedAt, setStartedAt] = useState(0);
  const [now, setNow] = useState(0);

  useEffect(() => {
    if (phase !== 'recording') return;
    const timer = setInterval(() => setNow(Date.now()), 200);
    return () => clearInterval(timer);
  }, [phase]);

  return {
    phase,
    seconds: Math.max(0, Math.floor((now - startedAt) / 1000)),
    start(begin) {
      if (phase !== 'ready') return;
      const recording = begin();
      running.current = recording;
      setStartedAt(Date.now());
      setPhase('recording');
      void recording.recorded.then((recorded) => {
        setPhase('saving');
        onRecorded(recorded);
      }, onFail);
    },
    stop() {
      if (Date.now() - startedAt >= SHORTEST_MS) running.current?.stop();
    },
  };
}
