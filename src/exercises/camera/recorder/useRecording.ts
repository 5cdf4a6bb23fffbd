import { useEffect, useRef, useState } from 'react';

import { recordStream, type StreamRecording } from '@/native/exerciseCamera/recordStream';

/** Until then a press is the second half of the double tap that began the recording. */
const SHORTEST_MS = 1000;

export interface Recording {
  phase: 'ready' | 'recording' | 'saving';
  seconds: number;
  start(stream: MediaStream): void;
  stop(): void;
}

export function useRecording(onRecorded: (recorded: Blob) => void): Recording {
  const running = useRef<StreamRecording>(null);
  const [phase, setPhase] = useState<Recording['phase']>('ready');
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
    start(stream) {
      if (phase !== 'ready') return;
      const recording = recordStream(stream);
      running.current = recording;
      setStartedAt(Date.now());
      setPhase('recording');
      void recording.recorded.then((recorded) => {
        setPhase('saving');
        onRecorded(recorded);
      });
    },
    stop() {
      if (Date.now() - startedAt >= SHORTEST_MS) running.current?.stop();
    },
  };
}
