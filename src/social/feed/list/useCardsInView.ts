import { useState, useSyncExternalStore } from 'react';
import type { ViewToken } from '@shopify/flash-list';

import { lifecycle } from '@/native/lifecycle';

import { canPlay } from '../gallery/media';
import type { ActivityPostCard } from '../records';

/** For how long, before it counts. */
const minimumViewTime = 120;
/** A card can be active that shows whole, or fills most of the screen. */
const readable = { viewAreaCoveragePercentThreshold: 60, minimumViewTime };
/** Enough to read its figures. */
const begun = { viewAreaCoveragePercentThreshold: 25, minimumViewTime };

type Report = { viewableItems: ViewToken<ActivityPostCard>[] };
const idsOf = ({ viewableItems }: Report) => viewableItems.map(({ item }) => item.id);

/**
 * Which cards are in view, and the active one, whose film plays: the first that has one. None while the list isn't
 * `shown`.
 */
export function useCardsInView(items: readonly ActivityPostCard[], isShown: boolean) {
  const isInFront = useSyncExternalStore(lifecycle.subscribe, () => lifecycle.current() === 'active');
  const [readableIds, setReadableIds] = useState<readonly string[]>([]);
  const [begunIds, setBegunIds] = useState<readonly string[]>([]);
  const [viewability] = useState(() => [
    { viewabilityConfig: readable, onViewableItemsChanged: (report: Report) => setReadableIds(idsOf(report)) },
    { viewabilityConfig: begun, onViewableItemsChanged: (report: Report) => setBegunIds(idsOf(report)) },
  ]);

  const cards = items.filter(({ id }) => readableIds.includes(id));
  const active = cards.find(({ media }) => media?.some(canPlay)) ?? cards[0] ?? items[0];
  const isOn = isShown && isInFront;
  return {
    viewability,
    activeId: isOn ? active?.id : undefined,
    isInView: (id: string) => isOn && (id === active?.id || begunIds.includes(id)),
  };
}
