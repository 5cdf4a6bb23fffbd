import type { ReactNode } from 'react';

import type { OpenRecorder } from '@/native/exerciseCamera/openRecorder';

/** What the recorder's buttons do, and what stands behind them. */
export interface RecorderCamera {
  /** What the camera sees. */
  picture: ReactNode;
  /** Says in its place what keeps it from seeing. */
  obstacle?: ReactNode;
  /** Its picture shows. */
  isReady: boolean;
  phase: 'ready' | 'recording' | 'saving';
  /** How long it has been recording. */
  seconds: number;
  /** Begins a recording, or ends it. */
  press(): void;
  /** What follows is missing where the camera can't do it. */
  flip?(): void;
  light?: { isOn: boolean; toggle(): void };
}

/** Opens the camera as long as it is used, and hands what was recorded to the recorder. */
export type UseCamera = (recorder: OpenRecorder) => RecorderCamera;
