import { useCallback, useState } from 'react';

import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

/** Loads whenever the screen shows. Until `isOver`, nobody can say that there is nothing. */
export function useFirstLoad(load: () => Promise<unknown>) {
  const [isOver, setIsOver] = useState(false);
  const run = useCallback(async () => {
    await load().catch(() => {});
    setIsOver(true);
  }, [load]);
  useLoadWhenShown(run);

  const retry = () => {
    setIsOver(false);
    void run();
  };
  return { isOver, retry };
}
