/*
 * Draws a chat in an inverted `FlatList`: offset 0 is the newest row, and the offset grows towards
 * older ones. The list's end is therefore its oldest row, where the footer spinner stands and
 * `onEndReached` is called. The measured height sets one limit for two things: whether the list
 * follows a new row, and when `onAwayChange` is told.
 */
import { useImperativeHandle, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';

import { prefersReducedMotion } from '../widgets/look/reducedMotion';
import { NEAR, type ChatListProps } from './ChatList.types';
import { ListSpinner } from './ListSpinner';

/**
 * Messages, the newest at the bottom. Rows that join above or below leave what is being read where it is; only who is
 * at the newest row follows to the next.
 */
export function ChatList<Item>({
  ref,
  isLoadingMore,
  onEndReached,
  onAwayChange,
  ListEmptyComponent,
  ...list
}: ChatListProps<Item>) {
  const view = useRef<FlatList<Item>>(null);
  // A ref, because scroll events only compare with it and nothing is drawn from it.
  const isAway = useRef(false);
  // Until the first layout this is 0, so any offset above 0 would count as away.
  const [height, setHeight] = useState(0);
  useImperativeHandle(
    ref,
    () => ({ scrollToNewest: () => view.current?.scrollToOffset({ offset: 0, animated: !prefersReducedMotion() }) }),
    [],
  );

  return (
    <FlatList
      {...list}
      ref={view}
      inverted
      maintainVisibleContentPosition={{ minIndexForVisible: 0, autoscrollToTopThreshold: height * NEAR }}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={64}
      onLayout={(event) => setHeight(event.nativeEvent.layout.height)}
      onScroll={({ nativeEvent }) => {
        // With a height of 800 the limit is 160: an offset of 150 is still at the newest row, 170
        // is away.
        const now = nativeEvent.contentOffset.y > height * NEAR;
        // Only a crossing of the limit is passed on, not each scroll event.
        if (now === isAway.current) return;
        isAway.current = now;
        onAwayChange?.(now);
      }}
      onEndReached={isLoadingMore ? undefined : onEndReached}
      onEndReachedThreshold={NEAR}
      ListFooterComponent={isLoadingMore ? ListSpinner : undefined}
      ListEmptyComponent={ListEmptyComponent && <View style={styles.empty}>{ListEmptyComponent}</View>}
      contentContainerStyle={styles.content}
    />
  );
}

/**
 * Growing to the full height gives the empty state room to stand in the middle.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  empty: { flexGrow: 1, justifyContent: 'center' },
});
