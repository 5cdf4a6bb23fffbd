/*
 * Plays one file through expo-audio and reports to a listener. `isWanted` holds what was asked
 * for, apart from what the player is doing: `play` sets it, while a pause, leaving the app and the
 * end of the note clear it. Playing that is reported while it is false gets paused again.
 */
import { createAudioPlayer } from 'expo-audio';

import { lifecycle } from '../lifecycle';
import { prepareToPlay } from './prepareToPlay';
import type { AudioPlayer } from './types';

export const audioPlayer = {
  open(uri, speed, { onStatus, onFailure }) {
    const player = createAudioPlayer({ uri }, { updateInterval: 100 });
    let isWanted = true;
    const pause = () => {
      isWanted = false;
      player.pause();
    };
    const listening = player.addListener('playbackStatusUpdate', (status) => {
      if (status.error) return onFailure();
      if (!status.isLoaded) return;
      // After a call, Android goes on with what the call has interrupted, though the app was left meanwhile.
      if (status.playing && !isWanted) return player.pause();
      if (status.didJustFinish) {
        // Sought back without a pause, Android plays it again.
        pause();
        void player.seekTo(0).catch(() => {});
        onStatus({ positionMs: 0, isPlaying: false, hasFinished: true });
      } else onStatus({ positionMs: status.currentTime * 1000, isPlaying: status.playing, hasFinished: false });
    });
    const leave = lifecycle.subscribe((state) => state === 'background' && pause());
    player.shouldCorrectPitch = true;
    player.setPlaybackRate(speed, 'high');
    // A pause or `close` may come while the mode is still being set; then nothing starts.
    void prepareToPlay().then(() => isWanted && player.play());
    return {
      play() {
        isWanted = true;
        player.play();
      },
      pause,
      // The player counts in seconds: 1500 ms become 1.5.
      seek: (positionMs) => void player.seekTo(positionMs / 1000).catch(() => {}),
      setSpeed: (next) => player.setPlaybackRate(next, 'high'),
      close() {
        leave();
        listening.remove();
        // The listener is gone by now, so this pause isn't told. It also clears `isWanted`, which
        // keeps a late start off the removed player.
        pause();
        player.remove();
        player.release();
      },
    };
  },
} satisfies AudioPlayer;
