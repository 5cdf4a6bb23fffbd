/*
 * Renders a growing first part of `data` in a scroll view and gives each card an element of its
 * own. `useDrawnAhead` sets how many cards are mounted, and each card enters its element in
 * `places`, which jumps to a card, the in-view hook and the handling of rows all read. One
 * watcher, shared by the cards, tells them when to give up their content for a bare height and
 * when to draw it again. A card that mounts while `sketches` reports flying can begin as a sketch
 * and change to its full content later.
 */
import { memo, useCallback, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import type { CardListProps } from './CardList.types';
import { ListSpinner } from './ListSpinner';
import { letRowScroll, letRowsScroll, passing } from './passingCards';
import { RefreshControl } from './RefreshControl';
import { createSketches } from './sketches';
import { useBottomSpace } from './useBottomSpace';
import { useDrawnAhead } from './useDrawnAhead';
import { useInView } from './useInView';
import { watchNearness } from './watchNearness';

/** In heights of the list: what is so far away gives way. To draw it again on the way back would hold up the scrolling. */
const FAR = 20;

/**
 * To draw a card takes a slow phone longer than a frame may last. So the browser gets the cards before they are needed, in
 * its free moments, and keeps them: scrolling is then its own affair, and no script has a part in it.
 */
export function CardList<Item>({
  ref,
  data,
  keyExtractor,
  renderItem,
  renderSketch,
  inView,
  onRefresh,
  refreshing,
  progressViewOffset,
  onEndReached,
  isLoadingMore = false,
  ListHeaderComponent,
  ListEmptyComponent,
  contentContainerStyle,
}: CardListProps<Item>) {
  const view = useRef<ScrollView>(null);
  // Can be called only once the scroll view is mounted. Its identity never changes, so effects
  // that depend on it don't run again for its sake.
  const scroller = useCallback(() => view.current!.getScrollableNode() as HTMLElement, []);
  // One map for the list's whole life, changed in place: cards that come and go cause no render of
  // the list.
  const [places] = useState(() => new Map<string, HTMLElement>());
  const bottomSpace = useBottomSpace();
  useImperativeHandle(
    ref,
    () => ({
      // Does nothing for a key whose card isn't mounted, be it unknown or further down than what
      // is drawn so far. A place at 900 with a `room` of 80 scrolls to 820.
      reveal(key, { room, animated }) {
        const place = places.get(key);
        if (place) view.current!.scrollTo({ y: place.offsetTop - room, animated });
      },
      goToTop: () => view.current!.scrollTo({ y: 0, animated: false }),
    }),
    [places],
  );

  const [sketches] = useState(createSketches);
  const end = useRef<View>(null);
  const count = useDrawnAhead({
    scroller,
    end,
    count: data.length,
    isLoadingMore,
    onEndReached,
    onRest: (sight) => letRowsScroll(sight, [...places.values()]),
    onMove: (isFast) => sketches.follow(scroller(), isFast),
  });
  // With 100 items and a count of 12, the first 12 are mounted and the end marker follows right
  // below them.
  const cards = data.slice(0, count);
  useInView({ scroller, cards, keyExtractor, places, watches: inView });

  const watching = useRef<ReturnType<typeof watchNearness>>(null);
  const watch: Watch = useCallback(
    (key, place, onNearness) => {
      // The watcher is made by the first card that asks. It needs the scroller's element, which is
      // missing during the first render, and an effect of the list would come too late, because
      // the effects of children run first.
      places.set(key, place);
      const stop = (watching.current ??= watchNearness(scroller(), FAR))(place, onNearness);
      return () => {
        places.delete(key);
        stop();
      };
    },
    [places, scroller],
  );

  // Both events bubble, so one listener for each on the scroller serves all cards, also those that
  // are mounted later.
  useEffect(() => {
    const root = scroller();
    root.addEventListener('pointerdown', letRowScroll, { passive: true });
    root.addEventListener('focusin', letRowScroll);
    return () => {
      root.removeEventListener('pointerdown', letRowScroll);
      root.removeEventListener('focusin', letRowScroll);
    };
  }, [scroller]);

  // The cast drops the item's type, as the memoized `Card` isn't generic. The functions are spread
  // into separate props: passed as this object, which is new in each render, they would defeat
  // `memo`.
  const render = { renderItem, renderSketch };
  return (
    <ScrollView
      ref={view}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      refreshControl={onRefresh && <RefreshControl {...{ onRefresh, refreshing, progressViewOffset }} />}
      contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }, contentContainerStyle]}
    >
      {ListHeaderComponent}
      {data.length === 0 && <View style={styles.empty}>{ListEmptyComponent}</View>}
      {cards.map((item) => {
        const key = keyExtractor(item);
        return <Card key={key} id={key} item={item} {...(render as CardRendering)} watch={watch} sketches={sketches} />;
      })}
      <View ref={end} style={styles.end}>
        {isLoadingMore && <ListSpinner />}
      </View>
    </ScrollView>
  );
}

/**
 * Returns what ends the watching. `farHeight` is the height to hold while the content is gone,
 * null when it is to be drawn.
 */
type Watch = (key: string, place: HTMLElement, onNearness: (farHeight: number | null) => void) => () => void;

type CardRendering = Pick<CardListProps<unknown>, 'renderItem' | 'renderSketch'>;

interface CardProps extends CardRendering {
  id: string;
  item: unknown;
  watch: Watch;
  sketches: ReturnType<typeof createSketches>;
}

/** A card's place, which keeps its height when the card is far away and gone. */
const Card = memo(function Card({ id, item, renderItem, renderSketch, watch, sketches }: CardProps) {
  const place = useRef<View>(null);
  const [farHeight, setFarHeight] = useState<number | null>(null);
  // The clean-up that `watch` returns becomes the effect's own, so a card leaves `places` when it
  // unmounts or its id changes.
  useEffect(() => watch(id, place.current as unknown as HTMLElement, setFarHeight), [watch, id]);
  // Decided once, on mounting. A sketch is possible only where `renderSketch` was given, on which
  // the `!` below relies.
  const [isSketch, setIsSketch] = useState(() => renderSketch !== undefined && sketches.isFlying());
  useEffect(() => {
    if (!isSketch) return;
    return sketches.add(place.current as unknown as HTMLElement, () => setIsSketch(false));
  }, [isSketch, sketches]);
  // The outer element stays in both cases. With a `farHeight` of 320 it is an empty box 320 high,
  // so the cards below don't move.
  return (
    <View ref={place} {...{ dataSet: passing }} style={farHeight !== null && { height: farHeight }}>
      {farHeight === null && (isSketch ? renderSketch! : renderItem)({ item })}
    </View>
  );
});

/**
 * The content grows to at least the height of the list, which gives the empty message room to
 * stand in the middle.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  empty: { flexGrow: 1, justifyContent: 'center' },
  end: { minHeight: 1 },
});
