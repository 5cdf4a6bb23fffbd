/*
 * Plays one file through an Audio element and turns its events into calls of the listener. While
 * it plays, an interval tells the position every 100 ms; a pause ends the interval and tells the
 * state once more. The element's listeners all hang on one AbortController, so closing takes them
 * off together.
 */
import { lifecycle } from '../lifecycle';
import type { AudioPlayer } from './types';

export const audioPlayer = {
  open(uri, speed, { onStatus, onFailure }) {
    const audio = new Audio(uri);
    audio.defaultPlaybackRate = speed;
    audio.playbackRate = speed;

    const open = new AbortController();
    const on = (event: keyof HTMLMediaElementEventMap, listener: () => void) =>
      audio.addEventListener(event, listener, open);
    const tell = () => onStatus({ positionMs: audio.currentTime * 1000, isPlaying: !audio.paused, hasFinished: false });
    let telling: ReturnType<typeof setInterval>;
    on('playing', () => {
      // `playing` also comes after a wait for data, without a pause before it. The older interval
      // would then run on with nobody able to stop it.
      clearInterval(telling);
      telling = setInterval(tell, 100);
      tell();
    });
    on('pause', () => {
      clearInterval(telling);
      // At the end of the file `pause` comes before `ended`, which does its own telling.
      if (!audio.ended) tell();
    });
    on('ended', () => {
      audio.currentTime = 0;
      onStatus({ positionMs: 0, isPlaying: false, hasFinished: true });
    });
    on('error', onFailure);

    const play = () =>
      void audio.play().catch(() => {
        // The browser wants another press first. What is wrong with the file comes as an event.
        if (!open.signal.aborted) tell();
      });
    const leave = lifecycle.subscribe((state) => state === 'background' && audio.pause());
    play();
    return {
      play,
      pause: () => audio.pause(),
      seek: (positionMs) => void (audio.currentTime = positionMs / 1000),
      setSpeed: (next) => void (audio.playbackRate = next),
      close() {
        // Comes first, so that pausing and emptying the element below tell nothing.
        open.abort();
        clearInterval(telling);
        leave();
        audio.pause();
        // It would go on loading.
        audio.removeAttribute('src');
        audio.load();
      },
    };
  },
} satisfies AudioPlayer;
