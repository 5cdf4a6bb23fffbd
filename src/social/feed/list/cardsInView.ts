import { createContext, useContext, useEffect, useState, useSyncExternalStore } from 'react';

import { createScreenStore } from '@/core/accountStore';
import { prefetchMediaCache } from '@/core/media/mediaCache';
import { lifecycle } from '@/native/lifecycle';

import { canPlay, pictureOf } from '../gallery/media';
import { findCard, type Feed } from '../feed';
import type { ActivityPostCard } from '../records';

/** A card can be active that shows whole, or fills most of the screen. */
const READABLE_PART = 0.6;
/** Enough to read its figures. */
const BEGUN_PART = 0.25;

type Cards = readonly ActivityPostCard[];

interface CardsInView {
  isShown: boolean;
  readable: Cards;
  begun: Cards;
}

const createCardsInView = () =>
  createScreenStore<CardsInView, object>({ isShown: false, readable: [], begun: [] }, () => ({}));

/** Rows ask here whether they are in view, so that the list needn't be drawn again while it scrolls. */
export const CardsInViewContext = createContext(createCardsInView());

/** The card whose film plays: the first in view that has one. */
export const useIsActive = (postId: string): boolean =>
  useContext(CardsInViewContext)(({ isShown, readable: cards }) => {
    const active = cards.find(({ media }) => media.some(canPlay)) ?? cards[0];
    return isShown && active?.id === postId;
  });

export const useIsInView = (postId: string): boolean =>
  useContext(CardsInViewContext)(({ isShown, ...cards }) => {
    const isIn = ({ id }: ActivityPostCard) => id === postId;
    return isShown && (cards.begun.some(isIn) || cards.readable.some(isIn));
  });

/** Somebody looks at these for longer, and may want to see them again without reception. */
const STORED_AFTER_MS = 1000;
const picturesOf = ({ media, mapPreview }: ActivityPostCard) => [mapPreview?.url, ...media.map(pictureOf)];

/** Follows which of the feed's cards are in view. None is while the list isn't `shown`. */
export function useCardsInView(isListShown: boolean, { items, published }: Pick<Feed, 'items' | 'published'>) {
  const [useStore] = useState(createCardsInView);
  const isInFront = useSyncExternalStore(lifecycle.subscribe, () => lifecycle.current() === 'active');
  const isShown = isListShown && isInFront;
  useEffect(() => useStore.setState({ isShown }), [useStore, isShown]);

  // While somebody looks at a post it reaches the server, and its film becomes ready.
  useEffect(() => {
    const renewed = (cards: Cards) => cards.map((card) => findCard({ items, published, opened: [] }, card.id) ?? card);
    useStore.setState(({ readable, begun }) => ({ readable: renewed(readable), begun: renewed(begun) }));
  }, [useStore, items, published]);

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stop = useStore.subscribe(({ begun: cards }) => {
      clearTimeout(timer);
      timer = setTimeout(() => void prefetchMediaCache(cards.flatMap(picturesOf)), STORED_AFTER_MS);
    });
    return () => {
      stop();
      clearTimeout(timer);
    };
  }, [useStore]);

  const [watches] = useState(() => [
    { part: READABLE_PART, onChange: (readable: Cards) => useStore.setState({ readable }) },
    { part: BEGUN_PART, onChange: (begun: Cards) => useStore.setState({ begun }) },
  ]);
  return { store: useStore, watches };
}
