import { memo, useEffect, useRef, useState, type ReactElement } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';

import type { CardListProps } from './CardList.types';
import { nearestPlace } from './nearestPlace';
import type { createReturns } from './returns';
import type { createSketches } from './sketches';
import type { watchNearness } from './watchNearness';

export interface CardBlockProps<Item = unknown> extends Pick<
  CardListProps<Item>,
  'keyExtractor' | 'renderItem' | 'renderSketch'
> {
  cards: readonly Item[];
  /** Holds every card's place by its key. */
  places: Map<string, HTMLElement>;
  watch: ReturnType<typeof watchNearness>;
  sketches: ReturnType<typeof createSketches>;
  returns: ReturnType<typeof createReturns>;
}

/** By the cards' keys. */
type Heights = ReadonlyMap<string, number>;

const allHere: Heights = new Map();

/**
 * Cards that are watched together. When they are far away, only their heights stay; when they come near again, they are
 * drawn one by one.
 */
export const CardBlock = memo(function CardBlock<Item>(props: CardBlockProps<Item>) {
  const { cards, keyExtractor, places, watch, renderItem, renderSketch, sketches, returns } = props;
  const element = useRef<View>(null);
  const [gone, setGone] = useState(allHere);
  useEffect(() => {
    const place = element.current as unknown as HTMLElement;
    return watch(place, (farHeight) => {
      if (farHeight === null) return returns.look();
      const own = [...places].filter(([, card]) => place.contains(card));
      setGone(new Map(own.map(([key, card]) => [key, card.getBoundingClientRect().height])));
    });
  }, [watch, places, returns]);
  useEffect(() => {
    if (gone.size === 0) return;
    return returns.add({
      place: element.current as unknown as HTMLElement,
      drawNext(sight) {
        // Cards that were deleted meanwhile have no place any more.
        const cards = [...gone.keys()].flatMap((key) => {
          const place = places.get(key);
          return place ? { key, place } : [];
        });
        const next = nearestPlace(sight, cards)?.thing;
        setGone(new Map(cards.flatMap(({ key }) => (key === next?.key ? [] : [[key, gone.get(key)!]]))));
      },
    });
  }, [gone, places, returns]);

  return (
    <View ref={element} style={styles.block}>
      {cards.map((item) => {
        const key = keyExtractor(item);
        return (
          <Card
            key={key}
            id={key}
            item={item}
            farHeight={gone.get(key)}
            renderItem={renderItem}
            renderSketch={renderSketch}
            places={places}
            sketches={sketches}
          />
        );
      })}
    </View>
  );
}) as <Item>(props: CardBlockProps<Item>) => ReactElement;

interface CardProps<Item> extends Pick<CardBlockProps<Item>, 'renderItem' | 'renderSketch' | 'places' | 'sketches'> {
  id: string;
  item: Item;
  farHeight: number | undefined;
}

/** A card's place, which keeps its height when the card is far away and gone. */
const Card = memo(function Card<Item>(props: CardProps<Item>) {
  const { id, item, farHeight, renderItem, renderSketch, places, sketches } = props;
  const place = useRef<View>(null);
  useEffect(() => {
    places.set(id, place.current as unknown as HTMLElement);
    return () => void places.delete(id);
  }, [places, id]);
  const [isSketch, setIsSketch] = useState(() => renderSketch !== undefined && sketches.isFlying());
  useEffect(() => {
    if (!isSketch) return;
    return sketches.add(place.current as unknown as HTMLElement, () => setIsSketch(false));
  }, [isSketch, sketches]);
  return (
    <View ref={place} style={farHeight !== undefined && { height: farHeight }}>
      {farHeight === undefined && (isSketch ? renderSketch! : renderItem)({ item })}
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
