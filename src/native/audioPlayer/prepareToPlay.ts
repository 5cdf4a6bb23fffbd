import { setAudioModeAsync } from 'expo-audio';

/** Other sounds stop meanwhile, and a muted phone plays what somebody asks for. Never rejects. */
export const prepareToPlay = (): Promise<void> =>
  setAudioModeAsync({
    allowsRecording: false,
    playsInSilentMode: true,
    // The player pauses when the app is left. Where Android does it, it also plays on by itself on the return.
    shouldPlayInBackground: true,
    interruptionMode: 'doNotMix',
  }).catch(() => {});
