import {
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useInsertionEffect,
  useRef,
  type ReactElement,
  type Ref,
} from 'react';
import { StyleSheet, View, type ScrollViewProps } from 'react-native';
import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';

import { subscribeConnectivity } from '@/core/connectivity';

import { ListEnd } from './ListEnd';
import { RefreshControl } from '../gestures/RefreshControl';
import type { RefreshControlProps } from '../gestures/RefreshControl.types';
import { SnapScroller } from '../gestures/SnapScroller';
import { useBottomSpace } from '../useBottomSpace';
import { WhileShown } from './WhileShown';

type ListProps<Item> = Omit<
  FlashListProps<Item>,
  | 'keyExtractor'
  | 'ListEmptyComponent'
  | 'ListFooterComponent'
  | 'maintainVisibleContentPosition'
  | 'onRefresh'
  | 'refreshControl'
  | 'refreshing'
  | 'renderScrollComponent'
>;
type RefreshProps = Partial<Pick<RefreshControlProps, 'onRefresh' | 'refreshing' | 'tintColor'>>;

export interface GrowingListProps<Item> extends ListProps<Item>, RefreshProps {
  ref?: Ref<FlashListRef<Item>>;
  keyExtractor(item: Item, index: number): string;
  /** The next page is on its way: a spinner stands below the last row. */
  isLoadingMore?: boolean;
  /** The next page didn't come: the last row says so, and `onEndReached` is called for each further try. */
  hasFailedMore?: boolean;
  /** Fills the free space while there are no rows: skeletons, an empty state or an error. */
  ListEmptyComponent?: ReactElement | null;
  ListFooterComponent?: ReactElement | null;
}

const snapping = (props: ScrollViewProps) => <SnapScroller scrollEventThrottle={1} {...props} />;

/**
 * For every list that can grow. Its rows are reused for other items as they scroll: what a row should remember, such as a
 * like or an open menu, belongs in a store under the item's id, and what starts afresh for each item, such as a pager,
 * gets that id as its `key`. With `snapToInterval` it rests at one row at a time, and leaves no room below. Cards with much
 * in them scroll better in a `CardList`.
 */
export function GrowingList<Item>(props: GrowingListProps<Item>) {
  return (
    <WhileShown>
      <Rows {...props} />
    </WhileShown>
  );
}

function Rows<Item>({
  ref,
  onRefresh,
  refreshing,
  tintColor,
  progressViewOffset,
  isLoadingMore = false,
  hasFailedMore = false,
  onEndReached,
  onScroll,
  ListEmptyComponent,
  ListFooterComponent,
  contentContainerStyle,
  ...list
}: GrowingListProps<Item>) {
  const view = useRef<FlashListRef<Item>>(null);
  useImperativeHandle(ref, () => view.current!, []);
  const bottomSpace = useBottomSpace();
  const snaps = Boolean(list.snapToInterval);

  // The list keeps what is being read in its place when rows join above it. Who is at the top wants to see them.
  const isAtTop = useRef(true);
  useInsertionEffect(() => {
    if (isAtTop.current) view.current?.prepareForLayoutAnimationRender();
  }, [list.data]);
  // All rows have a new height then, also those that are out of sight.
  useInsertionEffect(() => view.current?.clearLayoutCacheOnUpdate(), [list.snapToInterval]);

  // The list tells of its end once. When the next page was lost on its way, the connection's return has to.
  const count = list.data?.length ?? 0;
  const countAtEnd = useRef(0);
  /** Rows that are drawn anew have the list tell of its end as well. After a failure that alone is no reason to ask. */
  const hasMoved = useRef(true);
  const reachEnd = () => {
    hasMoved.current = false;
    countAtEnd.current = count;
    onEndReached?.();
  };
  const reachEndAgain = useEffectEvent(() => {
    if (count > 0 && count === countAtEnd.current && !isLoadingMore) reachEnd();
  });
  useEffect(() => subscribeConnectivity((isOnline) => isOnline && reachEndAgain()), []);

  return (
    <FlashList
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      {...list}
      ref={view}
      renderScrollComponent={snaps ? snapping : undefined}
      maintainVisibleContentPosition={{ disabled: snaps }}
      refreshControl={
        onRefresh && (
          <RefreshControl
            onRefresh={onRefresh}
            refreshing={refreshing}
            tintColor={tintColor}
            progressViewOffset={progressViewOffset}
          />
        )
      }
      onEndReached={isLoadingMore ? undefined : () => (!hasFailedMore || hasMoved.current) && reachEnd()}
      onScroll={(event) => {
        isAtTop.current = event.nativeEvent.contentOffset.y <= 0;
        hasMoved.current = true;
        onScroll?.(event);
      }}
      ListEmptyComponent={ListEmptyComponent && <View style={styles.empty}>{ListEmptyComponent}</View>}
      ListFooterComponent={
        <>
          {count > 0 && (
            <ListEnd {...{ isLoadingMore, hasFailedMore }} onRetry={onEndReached && reachEnd} color={tintColor} />
          )}
          {ListFooterComponent}
        </>
      }
      contentContainerStyle={[styles.content, !snaps && { paddingBottom: bottomSpace }, contentContainerStyle]}
    />
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  empty: { flexGrow: 1, justifyContent: 'center' },
});
