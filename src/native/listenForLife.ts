/** Calls `onSilence` once `ms` have passed since the last call of `hear`; never without `ms`. */
export function listenForLife(ms: number | undefined, onSilence: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stop = () => clearTimeout(timer);
  return {
    stop,
    hear() {
      stop();
      if (ms) timer = setTimeout(onSilence, ms);
    },
  };
}
