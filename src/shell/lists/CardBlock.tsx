import { memo, startTransition, useEffect, useRef, useState, type ReactElement } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';

import type { CardListProps } from './CardList.types';
import type { createUnfinished } from './unfinished';
import type { watchNearness } from './watchNearness';

export interface CardBlockProps<Item = unknown> extends Pick<
  CardListProps<Item>,
  'keyExtractor' | 'renderItem' | 'renderSketch'
> {
  cards: readonly Item[];
  /** Holds every card's place by its key. */
  places: Map<string, HTMLElement>;
  watch: ReturnType<typeof watchNearness>;
  unfinished: ReturnType<typeof createUnfinished>;
}

/** Cards that are watched together. When they are far away, only their heights stay. */
export const CardBlock = memo(function CardBlock<Item>({ cards, watch, ...card }: CardBlockProps<Item>) {
  const { keyExtractor, places } = card;
  const element = useRef<View>(null);
  const [isFar, setIsFar] = useState(false);
  const [heights, setHeights] = useState<ReadonlyMap<string, number>>();
  useEffect(() => {
    const place = element.current as unknown as HTMLElement;
    return watch(place, (farHeight) => {
      if (farHeight === null) return startTransition(() => setIsFar(false));
      const own = [...places].filter(([, card]) => place.contains(card));
      setHeights(new Map(own.map(([key, card]) => [key, card.getBoundingClientRect().height])));
      setIsFar(true);
    });
  }, [watch, places]);

  return (
    <View ref={element} style={styles.block}>
      {cards.map((item) => {
        const key = keyExtractor(item);
        return <Card key={key} id={key} item={item} isFar={isFar} height={heights?.get(key)} {...card} />;
      })}
    </View>
  );
}) as <Item>(props: CardBlockProps<Item>) => ReactElement;

interface CardProps<Item> extends Omit<CardBlockProps<Item>, 'cards' | 'watch'> {
  id: string;
  item: Item;
  isFar: boolean;
  /** When it was last far away. */
  height: number | undefined;
}

/** A card's place, which keeps its height while the card is far away, and until it is drawn in full again. */
const Card = memo(function Card<Item>(props: CardProps<Item>) {
  const { id, item, isFar, height, renderItem, renderSketch, places, unfinished } = props;
  const place = useRef<View>(null);
  useEffect(() => {
    places.set(id, place.current as unknown as HTMLElement);
    return () => void places.delete(id);
  }, [places, id]);
  const [isFinished, setIsFinished] = useState(() => !renderSketch || !unfinished.isMoving());
  if (isFar && isFinished) setIsFinished(false);
  const isWaiting = !isFar && !isFinished;
  useEffect(() => {
    if (isWaiting) return unfinished.add(place.current as unknown as HTMLElement, () => setIsFinished(true));
  }, [isWaiting, unfinished]);
  return (
    <View ref={place} style={!isFinished && height !== undefined && { height }}>
      {isFinished ? renderItem({ item }) : !isFar && renderSketch?.({ item })}
    </View>
  );
}) as <Item>(props: CardProps<Item>) => ReactElement;

const styles = StyleSheet.create({
  block: {
    // In a flexible box, the browser would lay out every card anew when one of them changes.
    display: 'block',
    // A touch is looked for only in blocks that it can have hit. What reaches out of a card a little still shows.
    clipPath: 'inset(-48px)',
  } as unknown as ViewStyle,
});
