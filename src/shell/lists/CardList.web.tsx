import { useCallback, useDeferredValue, useEffect, useImperativeHandle, useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View, type ViewStyle } from 'react-native';

import { CardBlock, type CardBlockProps } from './CardBlock';
import type { CardListProps } from './CardList.types';
import { ListEnd } from './ListEnd';
import { RefreshControl } from '../gestures/RefreshControl';
import { firstRows, rowBlocks } from './rowBlocks';
import { useBottomSpace } from '../useBottomSpace';
import { useDrawnAhead } from './useDrawnAhead';
import { createUnfinished } from './unfinished';
import { useInView } from './useInView';
import { watchNearness } from './watchNearness';

/** In heights of the list: what is so far away gives way, until it is nearer again. */
const FAR = { near: 10, far: 20 };
/** By then the cards in sight are finished. */
const CALM_MS = 1000;
/** So many cards and more are watched together. */
const BLOCK = 8;

/**
 * To draw a card takes a slow phone longer than a frame may last. So the browser gets the cards before they are needed, in
 * its free moments, and keeps them: scrolling is then its own affair, and no script has a part in it.
 */
export function CardList<Item>({
  ref,
  data: known,
  keyExtractor,
  filter,
  renderItem,
  renderSketch,
  drawsInPassing = false,
  batch,
  inView,
  onRefresh,
  refreshing,
  progressViewOffset,
  onEndReached,
  isLoadingMore = false,
  hasFailedMore = false,
  ListHeaderComponent,
  ListEmptyComponent,
  ListFooterComponent,
  contentContainerStyle,
}: CardListProps<Item>) {
  // The next page may come while somebody scrolls, and can wait for a moment. Everything else shows at once.
  const before = useDeferredValue(known);
  const data = goesOn(before, known) ? before : known;

  const view = useRef<ScrollView>(null);
  const scroller = useCallback(() => view.current!.getScrollableNode() as HTMLElement, []);
  const [places] = useState(() => new Map<string, HTMLElement>());
  const bottomSpace = useBottomSpace();
  useImperativeHandle(
    ref,
    () => ({
      reveal(key, { room, animated }) {
        const place = places.get(key);
        if (!place) return;
        const root = scroller();
        const distance = place.getBoundingClientRect().top - root.getBoundingClientRect().top;
        view.current!.scrollTo({ y: root.scrollTop + distance - room, animated });
      },
      goToTop: () => view.current!.scrollTo({ y: 0, animated: false }),
    }),
    [places, scroller],
  );

  const isMoving = useRef(false);
  /** So often have cards joined since the list began to move. The first may have been on their way. */
  const joined = useRef(0);
  const calm = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [unfinished] = useState(() => createUnfinished(scroller, drawsInPassing));
  /** Once all cards near are drawn. Until then each would have the whole list gone through again. */
  const settle = useCallback(() => {
    const isCalm = !unfinished.isDrawing();
    paintAll(scroller(), isCalm);
    if (!isCalm) calm.current = setTimeout(settle, CALM_MS);
  }, [scroller, unfinished]);
  useEffect(
    () => () => {
      clearTimeout(calm.current);
      unfinished.follow('resting');
    },
    [unfinished],
  );
  const end = useRef<View>(null);
  const count = useDrawnAhead({
    scroller,
    end,
    count: data.length,
    filter,
    batch,
    isLoadingMore,
    onEndReached,
    areSketched: renderSketch !== undefined,
    onMove: (pace) => {
      isMoving.current = pace !== 'resting';
      clearTimeout(calm.current);
      if (!isMoving.current) {
        joined.current = 0;
        calm.current = setTimeout(settle, CALM_MS);
      }
      unfinished.follow(pace);
    },
  });
  useEffect(() => {
    if (isMoving.current && ++joined.current > 1) paintAll(scroller(), false);
  }, [count, scroller]);
  const cards = data.slice(0, count);
  useInView({ scroller, cards, keyExtractor, places, watches: inView });

  const [{ blocks, parted }, setBlocks] = useState(() => ({
    parted: data,
    blocks: rowBlocks(data, keyExtractor, [], BLOCK),
  }));
  if (parted !== data) setBlocks({ parted: data, blocks: rowBlocks(data, keyExtractor, blocks, BLOCK) });
  const drawnBlocks = useMemo(() => firstRows(blocks, count), [blocks, count]);
  const watching = useRef<ReturnType<typeof watchNearness>>(null);
  const watch: CardBlockProps['watch'] = useCallback(
    (...watched) => (watching.current ??= watchNearness(scroller(), FAR))(...watched),
    [scroller],
  );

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
      {drawnBlocks.map((block) => (
        <CardBlock
          key={block.key}
          cards={block.items}
          keyExtractor={keyExtractor}
          {...render}
          places={places}
          watch={watch}
          unfinished={unfinished}
        />
      ))}
      <View ref={end} style={styles.end}>
        <ListEnd {...{ isLoadingMore, hasFailedMore }} onRetry={onEndReached} />
      </View>
      {ListFooterComponent}
    </ScrollView>
  );
}

/** Whether only the end of the list is new. */
const goesOn = <Item,>(before: readonly Item[], data: readonly Item[]) =>
  before.length > 0 && before.length < data.length && before.every((item, index) => item === data[index]);

/**
 * Where there is depth, the browser paints all cards once, and otherwise only those near, anew every few hundred points. No
 * card looks different. But while cards join a list that moves, all of them would be too many to go through each time.
 */
function paintAll(root: HTMLElement, all: boolean): void {
  (root.firstElementChild as HTMLElement).style.perspective = all ? '' : 'none';
}

const styles = StyleSheet.create({
  content: {
    flexGrow: 1,
    perspective: '100000px',
  } as ViewStyle,
  empty: { flexGrow: 1, justifyContent: 'center' },
  end: { minHeight: 1 },
});
