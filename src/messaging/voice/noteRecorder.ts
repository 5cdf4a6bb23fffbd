import { audioRecorder } from '@/native/audioRecorder';
import type { AudioRecording, RecordingStatus } from '@/native/audioRecorder/types';

import type { MessageAttachmentDraft } from '../outbox/records';
import { soundAlone } from './soundAlone';

export interface RecorderState {
  recording: boolean;
  starting: boolean;
  durationMs: number;
  /** Levels from 4 to 100. */
  waveform: readonly number[];
}

export const IDLE: RecorderState = { recording: false, starting: false, durationMs: 0, waveform: [] };

const PEAKS = 48;
const SHORTEST_MS = 350;
const extensions = { 'audio/mp4': 'm4a', 'audio/webm': 'webm' } as const;

export function peakFromMetering(level: number | undefined): number {
  if (level === undefined || !Number.isFinite(level)) return 18;
  return Math.min(100, Math.max(4, Math.round(((level + 60) / 60) * 100)));
}

/** The person has to allow the microphone first. */
export class MicrophoneRefused extends Error {}

/** Records one note after the other. However quickly somebody presses and lets go, no microphone stays open. */
export function createNoteRecorder(show: (state: RecorderState) => void) {
  let state = IDLE;
  let current: AudioRecording | null = null;
  let starting: Promise<void> | null = null;
  let closing: Promise<unknown> | null = null;
  let isClosingCancelled = false;

  const update = (change: Partial<RecorderState>) => {
    state = { ...state, ...change };
    show(state);
  };
  const follow = ({ durationMs, level }: RecordingStatus) =>
    update({ durationMs, waveform: [...state.waveform.slice(1 - PEAKS), peakFromMetering(level)] });

  async function open() {
    soundAlone();
    // There is one microphone, and the note before may still be closing it.
    await closing?.catch(() => {});
    current = await audioRecorder.record(follow);
    if (!current) throw new MicrophoneRefused('Microphone permission is required for voice messages.');
    update({ recording: true });
  }

  async function start(): Promise<void> {
    if (current || starting) return;
    update({ ...IDLE, starting: true });
    starting = open();
    try {
      await starting;
    } finally {
      starting = null;
      update({ starting: false });
    }
  }

  async function stop(cancelled = false): Promise<MessageAttachmentDraft | undefined> {
    if (starting) {
      const hasStarted = await starting.then(
        () => true,
        () => false,
      );
      // Whoever started it hears the reason.
      if (!hasStarted && cancelled) return undefined;
      if (!hasStarted) throw new Error('Could not start voice recording.');
    }
    if (!current) {
      // It may also be meant for the note that is just being finished.
      isClosingCancelled ||= cancelled;
      return undefined;
    }
    const { durationMs: lastDurationMs, waveform } = state;
    const stopped = current.stop();
    closing = stopped;
    isClosingCancelled = cancelled;
    current = null;
    update(IDLE);
    const { uri, type, codec, ...recorded } = await stopped;
    const durationMs = recorded.durationMs || lastDurationMs;
    if (cancelled || isClosingCancelled) return undefined;
    // Nothing may have been written of a short one yet.
    if (durationMs < SHORTEST_MS) throw new Error('Hold the microphone a little longer.');
    if (!uri) throw new Error('The voice recording could not be saved.');
    return {
      uri,
      name: `voice-message.${extensions[type]}`,
      type,
      kind: 'voice',
      durationMs,
      waveform: [...waveform],
      codec,
    };
  }

  return {
    start,
    stop,
    /** Nobody holds the button any more. A note that was let go before is still finished. */
    async abandon() {
      if (current || starting) await stop(true).catch(() => {});
    },
  };
}
