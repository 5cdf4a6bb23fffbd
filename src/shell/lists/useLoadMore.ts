import { useCallback, useRef, useState } from 'react';

import { loadNextPage, noItems, type GrowingList } from '@/core/edits/growingList';

const begun: GrowingList<never> = { ...noItems, next: 'rest' };

/**
 * For a list whose rest comes in one piece: its properties for `GrowingList` and `CardList`. Whoever scrolls to the end
 * asks again after a failure, and so does the last row. `failure` is for the log.
 */
export function useLoadMore(load: () => Promise<unknown>, failure: string) {
  const list = useRef(begun);
  const [{ isLoadingMore, hasFailedMore }, setShown] = useState(begun);
  const onEndReached = useCallback(
    () =>
      void loadNextPage({
        list: () => list.current,
        show: (progress) => setShown((list.current = { ...list.current, ...progress })),
        load,
        failure,
      }),
    [load, failure],
  );
  return { isLoadingMore, hasFailedMore, onEndReached };
}
