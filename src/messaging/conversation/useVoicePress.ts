import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { tellOfRefusal } from '@/shell/dialog/tellOfRefusal';
import { hapticSelection } from '@/shell/haptics';

import type { MessageAttachmentDraft } from '../outbox/records';
import { MicrophoneRefused } from '../voice/noteRecorder';
import { useVoiceRecorder } from '../voice/useVoiceRecorder';

/** So far to the left of where it began, letting go throws the recording away. */
const CANCEL_PX = 72;

interface VoicePressOptions {
  /** May reject. */
  onRecorded(recording: MessageAttachmentDraft): Promise<void>;
  onProblem(text: string): void;
}

/** Records for as long as a finger rests on the microphone. Places are given from the left edge of the screen. */
export function useVoicePress({ onRecorded, onProblem }: VoicePressOptions) {
  const recorder = useVoiceRecorder();
  const { durationMs, maxDurationMs, recording, starting, waveform } = recorder;
  const [isCancelArmed, setIsCancelArmed] = useState(false);
  /** Where the finger came down; null while none holds. */
  const pressedAt = useRef<number | null>(null);
  const isFinishing = useRef(false);

  const finish = async (isCancelled: boolean) => {
    if (isFinishing.current) return;
    isFinishing.current = true;
    pressedAt.current = null;
    try {
      const recorded = await recorder.stop(isCancelled);
      if (recorded) await onRecorded(recorded);
    } catch (error) {
      onProblem(reasonOf(error, 'Could not finish voice recording.'));
    }
    isFinishing.current = false;
    setIsCancelArmed(false);
  };

  const isFull = recording && durationMs >= maxDurationMs;
  const finishFull = useEffectEvent(() => void finish(false));
  useEffect(() => {
    if (isFull) finishFull();
  }, [isFull]);

  return {
    isRecording: recording || starting,
    isCancelArmed,
    durationMs,
    waveform,

    press(x: number): void {
      if (pressedAt.current !== null || isFinishing.current) return;
      pressedAt.current = x;
      setIsCancelArmed(false);
      onProblem('');
      recorder.start().catch((error: unknown) => {
        pressedAt.current = null;
        if (error instanceof MicrophoneRefused) tellOfRefusal('Microphone access needed', error.message);
        else onProblem(reasonOf(error, 'Could not start voice recording.'));
      });
    },

    move(x: number): void {
      if (pressedAt.current === null) return;
      const isArmed = x <= pressedAt.current - CANCEL_PX;
      if (isArmed && !isCancelArmed) hapticSelection();
      setIsCancelArmed(isArmed);
    },

    release(): void {
      if (pressedAt.current !== null) void finish(isCancelArmed);
    },

    /** The system has taken the finger away, for a call for example. */
    lose(): void {
      if (pressedAt.current !== null) void finish(true);
    },
  };
}
