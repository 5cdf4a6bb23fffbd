import { afterWaking } from './afterWaking';

/** Calls `onSilence` once `ms` have passed since the last call of `hear`; never without `ms`. */
export function listenForLife(ms: number | undefined, onSilence: () => void) {
  let stop = () => {};
  return {
    stop: () => stop(),
    hear() {
      stop();
      if (ms) stop = afterWaking(ms, onSilence);
    },
  };
}
