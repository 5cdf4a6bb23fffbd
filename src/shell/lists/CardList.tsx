/*
 * Draws cards through `GrowingList` and gives its owner a handle that finds a card by key instead
 * of by index. `renderSketch`, `batch` and `filter` are taken out of the props, so they have no
 * effect here and don't reach the list below.
 */
import { useImperativeHandle, useRef, useState } from 'react';
import type { FlashListRef } from '@shopify/flash-list';

import { IN_VIEW_MS, type CardListProps } from './CardList.types';
import { GrowingList } from './GrowingList';

/** A growing list of cards with much in them. What `GrowingList` says of its rows holds for these too. */
export function CardList<Item>({
  ref,
  data,
  keyExtractor,
  inView = [],
  renderSketch: _,
  batch: __,
  filter: ___,
  ...list
}: CardListProps<Item>) {
  const view = useRef<FlashListRef<Item>>(null);
  useImperativeHandle(
    ref,
    () => ({
      reveal(key, { room, animated }) {
        const index = data.findIndex((item) => keyExtractor(item) === key);
        // An unknown key gives -1 and scrolls nowhere. The offset is negative to stop short of the
        // card: `room` 80 leaves it 80 points below the top.
        if (index >= 0) void view.current?.scrollToIndex({ index, viewOffset: -room, animated });
      },
      goToTop: () => view.current?.scrollToTop({ animated: false }),
    }),
    [data, keyExtractor],
  );
  // The list takes no others later.
  const [viewability] = useState(() =>
    inView.map(({ part, onChange }) => ({
      viewabilityConfig: { viewAreaCoveragePercentThreshold: 100 * part, minimumViewTime: IN_VIEW_MS },
      // Built once with the pairs, so it keeps calling the `onChange` of the first render.
      onViewableItemsChanged: ({ viewableItems }: { viewableItems: { item: Item }[] }) =>
        onChange(viewableItems.map(({ item }) => item)),
    })),
  );
  return (
    <GrowingList
      {...list}
      ref={view}
      data={data}
      keyExtractor={keyExtractor}
      viewabilityConfigCallbackPairs={viewability}
      showsVerticalScrollIndicator={false}
      onEndReachedThreshold={1}
    />
  );
}
