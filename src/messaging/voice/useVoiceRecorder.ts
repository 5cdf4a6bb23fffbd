import type { MessageAttachmentDraft } from '../outbox/records';

export interface VoiceRecorder {
  /** Rejects with the reason, in words for the person. */
  start(): Promise<void>;
  /** Nothing when it was cancelled or nothing was recorded. Rejects with the reason. */
  stop(cancelled?: boolean): Promise<MessageAttachmentDraft | undefined>;
  recording: boolean;
  starting: boolean;
  durationMs: number;
  /** Levels from 4 to 100. */
  waveform: readonly number[];
  maxDurationMs: number;
}

export function useVoiceRecorder(): VoiceRecorder {
  return {
    start: async () => {
      throw new Error('Could not start voice recording.');
    },
    stop: async () => undefined,
    recording: false,
    starting: false,
    durationMs: 0,
    waveform: [],
    maxDurationMs: 120_000,
  };
}
