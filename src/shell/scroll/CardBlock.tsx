import { memo, startTransition, useEffect, useRef, useState, type ReactElement } from 'react';
import { View } from 'react-native';

import type { CardListProps } from './CardList.types';
import { passing } from './passingCards';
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
}

interface Far {
  /** The heights of the cards that have given way. */
  heights: ReadonlyMap<string, number>;
  /** The block is near again, and its cards come back, the nearest first. */
  comesFrom: 'top' | 'bottom' | null;
}

const allHere: Far = { heights: new Map(), comesFrom: null };

function withNextCard({ heights, comesFrom }: Far): Far {
  const keys = [...heights.keys()];
  const next = comesFrom === 'top' ? keys[0] : keys.at(-1);
  return { comesFrom, heights: new Map([...heights].filter(([key]) => key !== next)) };
}

/**
 * Cards that are watched together. When they are far away, only their heights stay; when they come near again, they are
 * drawn one by one, since a slow phone can't draw them all within a frame.
 */
export const CardBlock = memo(function CardBlock<Item>(props: CardBlockProps<Item>) {
  const { cards, keyExtractor, places, watch, renderItem, renderSketch, sketches } = props;
  const element = useRef<View>(null);
  const [far, setFar] = useState(allHere);
  useEffect(() => {
    const place = element.current as unknown as HTMLElement;
    return watch(place, (farHeight) => {
      if (farHeight === null) {
        const comesFrom = place.getBoundingClientRect().top < 0 ? 'bottom' : 'top';
        return setFar(({ heights }) => (heights.size > 0 ? { heights, comesFrom } : allHere));
      }
      const own = [...places].filter(([, card]) => place.contains(card));
      setFar({
        heights: new Map(own.map(([key, card]) => [key, card.getBoundingClientRect().height])),
        comesFrom: null,
      });
    });
  }, [watch, places]);
  useEffect(() => {
    if (!far.comesFrom || far.heights.size === 0) return;
    const next = setTimeout(() => startTransition(() => setFar(withNextCard)));
    return () => clearTimeout(next);
  }, [far]);

  return (
    <View ref={element}>
      {cards.map((item) => {
        const key = keyExtractor(item);
        return (
          <Card
            key={key}
            id={key}
            item={item}
            farHeight={far.heights.get(key)}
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
    <View ref={place} {...{ dataSet: passing }} style={farHeight !== undefined && { height: farHeight }}>
      {farHeight === undefined && (isSketch ? renderSketch! : renderItem)({ item })}
    </View>
  );
}) as <Item>(props: CardProps<Item>) => ReactElement;
