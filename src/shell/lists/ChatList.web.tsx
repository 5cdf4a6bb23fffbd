import {
  Fragment,
  memo,
  startTransition,
  useCallback,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type ReactElement,
} from 'react';
import { ScrollView, StyleSheet, View, type ViewStyle } from 'react-native';

import { prefersReducedMotion } from '../widgets/look/reducedMotion';
import { NEAR, type ChatListProps } from './ChatList.types';
import { ListSpinner } from './ListSpinner';
import { rowBlocks, type RowBlock } from './rowBlocks';
import { watchNearness } from './watchNearness';

/** So many rows and more are drawn, and give way, together. */
const BLOCK = 16;
/** Always drawn, so that nobody waits for the newest rows. */
const KEPT_BLOCKS = 2;
/** So many loaded rows join at a time, like a page that needs no waiting: a long chat opens like a short one. */
const PAGE = 256;
const FIRST_PAGE = 64;
/** In heights of the list, as those below: how near the end of a page is when the next one joins. */
const PAGE_NEAR = 3;
/** Who is farther away from the newest row doesn't want to see all that lies between. */
const LONG_WAY = 4;

/**
 * The browser keeps the place by itself where a column is filled from below. The rows stand in the page as they are
 * read, oldest first, for keys and screen readers; blocks of them that are far away are nothing but their height.
 */
export function ChatList<Item>({
  ref,
  data: loaded,
  keyExtractor,
  renderItem,
  onEndReached,
  isLoadingMore = false,
  onAwayChange,
  ListEmptyComponent,
  style,
}: ChatListProps<Item>) {
  // Counted from the oldest row, so that a new message leaves the end where it is.
  const [heldBack, setHeldBack] = useState(loaded.length - FIRST_PAGE);
  const count = Math.max(loaded.length - heldBack, FIRST_PAGE);
  const data = useMemo(() => loaded.slice(0, count), [loaded, count]);
  const view = useRef<ScrollView>(null);
  const oldest = useRef<View>(null);
  const isAway = useRef(false);
  const scroller = useCallback(() => view.current!.getScrollableNode() as HTMLElement, []);
  useImperativeHandle(
    ref,
    () => ({
      scrollToNewest() {
        const { clientHeight, scrollTop } = scroller();
        const isNear = -scrollTop < clientHeight * LONG_WAY;
        view.current!.scrollTo({ y: 0, animated: isNear && !prefersReducedMotion() });
      },
    }),
    [scroller],
  );

  const newestKey = data[0] && keyExtractor(data[0]);
  useLayoutEffect(() => {
    if (!isAway.current) view.current!.scrollTo({ y: 0, animated: false });
  }, [newestKey]);

  const hasMore = data.length < loaded.length;
  const nearOldest = useEffectEvent(() => (hasMore ? setHeldBack(loaded.length - count - PAGE) : onEndReached?.()));
  const canGrow = hasMore || (data.length > 0 && !isLoadingMore);
  useEffect(() => {
    if (!canGrow) return;
    const root = scroller();
    const onChange = (entries: IntersectionObserverEntry[]) => {
      if (entries.at(-1)?.isIntersecting && root.clientHeight > 0) nearOldest();
    };
    const observer = new IntersectionObserver(onChange, {
      root,
      rootMargin: `${(hasMore ? PAGE_NEAR : NEAR) * 100}% 0px`,
    });
    observer.observe(oldest.current as unknown as Element);
    return () => observer.disconnect();
  }, [canGrow, hasMore, data.length, scroller]);

  const [{ blocks, parted }, setBlocks] = useState(() => ({
    parted: data,
    blocks: rowBlocks(data, keyExtractor, [], BLOCK),
  }));
  if (parted !== data) setBlocks({ parted: data, blocks: rowBlocks(data, keyExtractor, blocks, BLOCK) });

  const watching = useRef<ReturnType<typeof watchNearness>>(null);
  const watch: Watch = useCallback(
    (...watched) => (watching.current ??= watchNearness(scroller()))(...watched),
    [scroller],
  );

  return (
    <ScrollView
      ref={view}
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={64}
      onScroll={({ nativeEvent }) => {
        const { contentOffset, layoutMeasurement } = nativeEvent;
        // Counted from the newest row, upwards.
        const now = -contentOffset.y > layoutMeasurement.height * NEAR;
        // A covered screen has no height, and nobody scrolls it.
        if (now === isAway.current || layoutMeasurement.height === 0) return;
        isAway.current = now;
        onAwayChange?.(now);
      }}
      style={[styles.fromBelow, style]}
      contentContainerStyle={data.length ? styles.content : styles.empty}
    >
      {data.length === 0 && ListEmptyComponent}
      <View ref={oldest} style={styles.end}>
        {isLoadingMore && !hasMore && <ListSpinner />}
      </View>
      {blocks
        .map((block, index) => (
          <Block
            key={block.key}
            block={block}
            isKept={index < KEPT_BLOCKS}
            keyExtractor={keyExtractor}
            renderItem={renderItem}
            watch={watch}
          />
        ))
        .reverse()}
    </ScrollView>
  );
}

type Watch = ReturnType<typeof watchNearness>;

interface BlockProps<Item> extends Pick<ChatListProps<Item>, 'keyExtractor' | 'renderItem'> {
  block: RowBlock<Item>;
  isKept: boolean;
  watch: Watch;
}

const USUAL_ROW = 56;

const Block = memo(function Block<Item>({ block, isKept, keyExtractor, renderItem, watch }: BlockProps<Item>) {
  const element = useRef<View>(null);
  const [farHeight, setFarHeight] = useState(isKept ? null : block.items.length * USUAL_ROW);
  useEffect(
    // In small steps between the frames: whoever scrolls isn't held up by rows that aren't in sight yet.
    () => watch(element.current as unknown as Element, (height) => startTransition(() => setFarHeight(height))),
    [watch],
  );
  const isFar = !isKept && farHeight !== null;
  return (
    <View ref={element} style={isFar && { height: farHeight }}>
      {!isFar &&
        block.items.map((item) => <Fragment key={keyExtractor(item)}>{renderItem({ item })}</Fragment>).reverse()}
    </View>
  );
}) as <Item>(props: BlockProps<Item>) => ReactElement;

const styles = StyleSheet.create({
  // Without a layer of its own the whole list is painted anew for every frame that it scrolls.
  fromBelow: { flexDirection: 'column-reverse', willChange: 'scroll-position' } as ViewStyle,
  content: { flexShrink: 0 },
  empty: { flexGrow: 1, justifyContent: 'center' },
  // Older rows join below it: were it what the browser keeps in place, they would never come into sight.
  end: { minHeight: 1, overflowAnchor: 'none' } as ViewStyle,
});
