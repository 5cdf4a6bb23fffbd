import { useEffect, useState } from 'react';

import { useAudioCuesStore } from './store';
import { createVoice, type Voice } from './voice';

/** The voice of a run's screen, with the switch in its header. It falls silent when the screen closes. */
export function useVoice(): { voice: Voice; isVoiceOn: boolean; switchVoice(): void } {
  const [voice] = useState(createVoice);
  const [isVoiceOn, setIsVoiceOn] = useState(true);
  useEffect(() => {
    void useAudioCuesStore.getState().load();
    return voice.stop;
  }, [voice]);
  return {
    voice,
    isVoiceOn,
    switchVoice() {
      voice.turn(!isVoiceOn);
      setIsVoiceOn(!isVoiceOn);
    },
  };
}
