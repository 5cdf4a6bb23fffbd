import { setAudioModeAsync } from 'expo-audio';

/** Other sounds stop meanwhile, and a muted phone plays what somebody asks for. Never rejects. */
export const prepareToPlay = (): Promise<void> =>
  setAudioModeAsync({
    allowsRecording: false,
    playsInSilentMode: true,
    shouldPlayInBackground: false,
    interruptionMode: 'doNotMix',
  }).catch(() => {});
