import { useEffect, useState } from 'react';

import type { MessageAttachmentDraft } from '../outbox/records';
import { createNoteRecorder, IDLE, type RecorderState } from './noteRecorder';

export interface VoiceRecorder extends RecorderState {
  /** Rejects with the reason, in words for the person. */
  start(): Promise<void>;
  /** Nothing when it was cancelled or nothing was recorded. Rejects with the reason. */
  stop(cancelled?: boolean): Promise<MessageAttachmentDraft | undefined>;
  /** Whoever shows the recording ends it then. */
  maxDurationMs: number;
}

export function useVoiceRecorder(): VoiceRecorder {
  const [state, setState] = useState(IDLE);
  const [recorder] = useState(() => createNoteRecorder(setState));
  useEffect(() => () => void recorder.abandon(), [recorder]);
  return { ...state, start: recorder.start, stop: recorder.stop, maxDurationMs: 120_000 };
}
