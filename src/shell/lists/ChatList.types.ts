import type { ReactElement, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface ChatListHandle {
  scrollToNewest(): void;
}

export interface ChatListProps<Item> {
  ref?: Ref<ChatListHandle>;
  /** Newest first. */
  data: readonly Item[];
  keyExtractor(item: Item): string;
  /** Where it stays the same function, only rows are drawn anew whose item is another one. */
  renderItem(info: { item: Item }): ReactElement | null;
  /** The oldest row is near. */
  onEndReached?(): void;
  /** Older rows are on their way: a spinner stands above the oldest one. */
  isLoadingMore?: boolean;
  /** The newest row has gone out of reach, or has come back. */
  onAwayChange?(isAway: boolean): void;
  ListEmptyComponent?: ReactElement;
  style?: StyleProp<ViewStyle>;
}

/** In heights of the list: what is this near to an end counts as being there. */
export const NEAR = 0.2;
