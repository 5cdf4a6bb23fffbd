import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';

import { GrowingList, type GrowingListProps } from '@/shell/lists/GrowingList';
import { space } from '@/shell/theme';

export interface PosterGridProps<Item> extends Omit<
  GrowingListProps<Item>,
  'contentContainerStyle' | 'numColumns' | 'onEndReachedThreshold' | 'renderItem'
> {
  renderPoster(item: Item): ReactElement;
  /** Room below the last row, where something lies over the grid's end. */
  bottomSpace?: number;
}

/** Exercises by their pictures, two in a row. */
export function PosterGrid<Item>({ renderPoster, bottomSpace, ...list }: PosterGridProps<Item>) {
  return (
    <GrowingList
      {...list}
      numColumns={2}
      renderItem={({ item }) => <View style={styles.cell}>{renderPoster(item)}</View>}
      onEndReachedThreshold={0.5}
      contentContainerStyle={[styles.grid, bottomSpace !== undefined && { paddingBottom: bottomSpace }]}
    />
  );
}

const styles = StyleSheet.create({
  // Half of the space between two posters belongs to each of them.
  grid: { paddingTop: space.s, paddingHorizontal: space.l - space.s / 2 },
  cell: { padding: space.s / 2 },
});
