import { useState, useSyncExternalStore } from 'react';
import type { ViewToken } from '@shopify/flash-list';

import { lifecycle } from '@/native/lifecycle';

import { canPlay } from '../gallery/media';
import type { ActivityPostCard } from '../records';

/** In view is what shows whole, or fills most of the screen, for a moment. */
const viewabilityConfig = { viewAreaCoveragePercentThreshold: 60, minimumViewTime: 120 };

/**
 * Which cards are in view, and the one of them whose film plays: the first that has one. None while the list isn't
 * `shown`.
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

  const cardsInView = items.filter(({ id }) => inView.includes(id));
  const active = cardsInView.find(({ media }) => media?.some(canPlay)) ?? cardsInView[0] ?? items[0];
  const isOn = isShown && isInFront;
  return {
    viewability,
    activeId: isOn ? active?.id : undefined,
    isInView: (id: string) => isOn && (id === active?.id || inView.includes(id)),
  };
}
