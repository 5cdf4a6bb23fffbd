import { useState, useSyncExternalStore } from 'react';
import type { ViewToken } from '@shopify/flash-list';

import { lifecycle } from '@/native/lifecycle';

import type { ActivityPostCard } from '../records';

/** In view is what shows whole, or fills most of the screen, for a moment. */
const viewabilityConfig = { viewAreaCoveragePercentThreshold: 60, minimumViewTime: 120 };

/**
 * Which cards are in view, and the one of them whose films play: the first, and at the end of the list the last, which
 * would never be the first. None while the list isn't `shown`.
 */
export function useCardsInView(items: readonly ActivityPostCard[], isShown: boolean) {
  const isInFront = useSyncExternalStore(lifecycle.subscribe, () => lifecycle.current() === 'active');
  const [inView, setInView] = useState<readonly string[]>([]);
  const [viewability] = useState(() => [
    {
      viewabilityConfig,
      onViewableItemsChanged: ({ viewableItems }: { viewableItems: ViewToken<ActivityPostCard>[] }) =>
        setInView(viewableItems.map(({ item }) => item.id)),
    },
  ]);

  const [first, last] = [items[0]?.id, items.at(-1)?.id];
  const isAtEnd = last !== undefined && inView.includes(last) && !inView.includes(first!);
  const activeId = isAtEnd ? last : (inView.find((id) => items.some((item) => item.id === id)) ?? first);
  const isOn = isShown && isInFront;
  return {
    viewability,
    activeId: isOn ? activeId : undefined,
    isInView: (id: string) => isOn && (id === activeId || inView.includes(id)),
  };
}
