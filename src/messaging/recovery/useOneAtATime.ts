import { useRef, useState } from 'react';

/** Runs one piece of work at a time, which doesn't reject: a second press does nothing, however quick it is. */
export function useOneAtATime() {
  const isRunning = useRef(false);
  const [isBusy, setIsBusy] = useState(false);
  const run = async (work: () => Promise<unknown>): Promise<void> => {
    if (isRunning.current) return;
    isRunning.current = true;
    setIsBusy(true);
    await work();
    isRunning.current = false;
    setIsBusy(false);
  };
  return { isBusy, run };
}
