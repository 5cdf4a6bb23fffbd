/*
 * Gives a message bubble the state and controls of its voice note, with at most one open playback
 * kept in a ref. Pressing play first pauses whatever sounded last through `soundAlone`, then
 * resumes the open playback or opens the file; from there the player's callbacks drive the React
 * state. When another message becomes active, this one pauses but keeps its playback open.
 */
import { useEffect, useRef, useState } from 'react';

import { audioPlayer } from '@/native/audioPlayer';
import type { AudioPlayback } from '@/native/audioPlayer/types';

import { soundAlone } from './soundAlone';
import type { VoiceMessageBubbleProps } from './VoiceMessageBubbleComponent';

const AT_START = { positionMs: 0, isPlaying: false, isLoading: false };
const SPEEDS = [1, 1.5, 2];

/** Plays the note of one message. Its file is loaded when somebody presses play. */
export function useVoicePlayer(props: VoiceMessageBubbleProps) {
  const { messageId, attachment, activeMessageId, onActivate, onPlaybackExpired } = props;
  const { fileUrl } = attachment;
  const durationMs = Math.max(attachment.durationMs, 1);
  const [state, setState] = useState(AT_START);
  const [speedIndex, setSpeedIndex] = useState(0);
  const speed = SPEEDS[speedIndex]!;
  const playback = useRef<AudioPlayback | null>(null);

  const close = () => {
    playback.current?.close();
    playback.current = null;
    setState(AT_START);
  };
  // Runs for a new file address and on unmounting. The `close` of an earlier render serves as
  // well, since it only touches the ref and the setter.
  useEffect(() => close, [fileUrl]);

  useEffect(() => {
    // Null means that no note is active, not that another one has begun.
    if (activeMessageId !== null && activeMessageId !== messageId) playback.current?.pause();
  }, [activeMessageId, messageId]);

  const play = (uri: string) => {
    soundAlone(() => playback.current?.pause());
    onActivate(messageId);
    if (playback.current) return playback.current.play();
    setState({ ...AT_START, isLoading: true });
    playback.current = audioPlayer.open(uri, speed, {
      onStatus({ positionMs, isPlaying, hasFinished }) {
        setState({ positionMs, isPlaying, isLoading: false });
        if (hasFinished) onActivate(null);
      },
      onFailure() {
        close();
        onPlaybackExpired?.();
      },
    });
  };

  return {
    ...state,
    durationMs,
    speed,
    toggle() {
      if (!fileUrl || state.isLoading) return;
      if (!state.isPlaying) return play(fileUrl);
      playback.current?.pause();
      onActivate(null);
    },
    seek(ms: number) {
      // In a note of 8000 ms, 9500 becomes 8000 and -200 becomes 0.
      const positionMs = Math.min(durationMs, Math.max(0, ms));
      setState((now) => ({ ...now, positionMs }));
      playback.current?.seek(positionMs);
    },
    changeSpeed() {
      // After the last speed comes the first: (2 + 1) % 3 is 0.
      const next = (speedIndex + 1) % SPEEDS.length;
      setSpeedIndex(next);
      playback.current?.setSpeed(SPEEDS[next]!);
    },
  };
}
