import type { ReactElement, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import type { GrowingListProps } from './GrowingList';

export interface CardListHandle {
  /** Scrolls a card to the top of the list, with so much room above it. */
  reveal(key: string, options: { room: number; animated: boolean }): void;
  /** At once: from far down, a movement would take longer than anybody wants to wait. */
  goToTop(): void;
}

export interface InViewWatch<Item> {
  /** A card is in view that fills so much of the list's height, or shows whole. */
  part: number;
  /** Gets all of them, whenever they are others, once they have been in view for a moment. */
  onChange(items: readonly Item[]): void;
}

type SharedProps<Item> = Pick<
  GrowingListProps<Item>,
  'hasFailedMore' | 'isLoadingMore' | 'onEndReached' | 'onRefresh' | 'progressViewOffset' | 'refreshing'
>;

export interface CardListProps<Item> extends SharedProps<Item> {
  ref?: Ref<CardListHandle>;
  data: readonly Item[];
  keyExtractor(item: Item): string;
  /** What the list is narrowed to. After a change it draws the first cards at once, and the others as they are needed. */
  filter?: string;
  renderItem(info: { item: Item }): ReactElement | null;
  /** Stands for a card, as high as that, while the list flies by. Needs only a few elements. */
  renderSketch?(info: { item: Item }): ReactElement;
  /** In a browser, whole cards are drawn also while the list flies by, where frames come in time. For light cards. */
  drawsInPassing?: boolean;
  /** On the phone, rows are used again for items of the same type. */
  getItemType?(item: Item): string;
  /** For rows that are much smaller than cards: so many of them are drawn at a time. */
  batch?: number;
  /** The same array each time. */
  inView?: readonly InViewWatch<Item>[];
  ListHeaderComponent?: ReactElement | null;
  ListFooterComponent?: ReactElement | null;
  ListEmptyComponent?: ReactElement;
  contentContainerStyle?: StyleProp<ViewStyle>;
}

/** For how long a card has to be in view before it counts. */
export const IN_VIEW_MS = 120;
