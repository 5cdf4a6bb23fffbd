import { Fragment, useEffect, useEffectEvent, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View, type ViewStyle } from 'react-native';

import { prefersReducedMotion } from '../widgets/reducedMotion';
import { NEAR, type ChatListProps } from './ChatList.types';
import { ListSpinner } from './ListSpinner';

/**
 * The browser keeps the place by itself where a column is filled from below. The rows stand in the page as they are
 * read, oldest first, for keys and screen readers.
 */
export function ChatList<Item>({
  ref,
  data,
  keyExtractor,
  renderItem,
  onEndReached,
  isLoadingMore = false,
  onAwayChange,
  ListEmptyComponent,
  style,
}: ChatListProps<Item>) {
  const view = useRef<ScrollView>(null);
  const oldest = useRef<View>(null);
  const isAway = useRef(false);
  useImperativeHandle(
    ref,
    () => ({ scrollToNewest: () => view.current!.scrollTo({ y: 0, animated: !prefersReducedMotion() }) }),
    [],
  );

  const newestKey = data[0] && keyExtractor(data[0]);
  useLayoutEffect(() => {
    if (!isAway.current) view.current!.scrollTo({ y: 0, animated: false });
  }, [newestKey]);

  const nearOldest = useEffectEvent(() => onEndReached?.());
  const canGrow = data.length > 0 && !isLoadingMore;
  useEffect(() => {
    if (!canGrow) return;
    const root = view.current!.getScrollableNode() as HTMLElement;
    const onChange = (entries: IntersectionObserverEntry[]) => {
      if (entries.at(-1)?.isIntersecting && root.clientHeight > 0) nearOldest();
    };
    const observer = new IntersectionObserver(onChange, { root, rootMargin: `${NEAR * 100}% 0px` });
    observer.observe(oldest.current as unknown as Element);
    return () => observer.disconnect();
  }, [canGrow, data.length]);

  const rows = data.map((item, index) => <Fragment key={keyExtractor(item)}>{renderItem({ item, index })}</Fragment>);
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
        {isLoadingMore && <ListSpinner />}
      </View>
      {rows.reverse()}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  fromBelow: { flexDirection: 'column-reverse' },
  content: { flexShrink: 0 },
  empty: { flexGrow: 1, justifyContent: 'center' },
  // Older rows join below it: were it what the browser keeps in place, they would never come into sight.
  end: { minHeight: 1, overflowAnchor: 'none' } as ViewStyle,
});
