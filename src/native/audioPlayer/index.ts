import { createAudioPlayer } from 'expo-audio';

import { prepareToPlay } from './prepareToPlay';
import type { AudioPlayer } from './types';

export const audioPlayer = {
  open(uri, speed, { onStatus, onFailure }) {
    const player = createAudioPlayer({ uri }, { updateInterval: 100 });
    let isWanted = true;
    const listening = player.addListener('playbackStatusUpdate', (status) => {
      if (status.error) return onFailure();
      if (!status.isLoaded) return;
      if (status.didJustFinish) {
        // Sought back without a pause, Android plays it again.
        player.pause();
        void player.seekTo(0).catch(() => {});
        onStatus({ positionMs: 0, isPlaying: false, hasFinished: true });
      } else onStatus({ positionMs: status.currentTime * 1000, isPlaying: status.playing, hasFinished: false });
    });
    player.shouldCorrectPitch = true;
    player.setPlaybackRate(speed, 'high');
    void prepareToPlay().then(() => isWanted && player.play());
    return {
      play() {
        isWanted = true;
        player.play();
      },
      pause() {
        isWanted = false;
        player.pause();
      },
      seek: (positionMs) => void player.seekTo(positionMs / 1000).catch(() => {}),
      setSpeed: (next) => player.setPlaybackRate(next, 'high'),
      close() {
        isWanted = false;
        listening.remove();
        player.pause();
        player.remove();
        player.release();
      },
    };
  },
} satisfies AudioPlayer;
