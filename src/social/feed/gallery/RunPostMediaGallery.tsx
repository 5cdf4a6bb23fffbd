/*
 * Shows a post's media in a frame of fixed proportions: a single item by itself, several in a
 * pager with dots. It owns the page in sight and the index opened in fullscreen, and from both
 * works out which item may play. Opening the fullscreen layer stops the film in the frame, so the
 * two never play together.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { lateComponent } from '@/shell/lateComponent';
import { Pager } from '@/shell/gestures/Pager';
import { color, radius } from '@/shell/theme';

import type { PostMediaItem } from '../records';
import { Dots } from './Dots';
import { GalleryItem } from './GalleryItem';

export interface RunPostMediaGalleryProps {
  media?: readonly PostMediaItem[];
  /** The film on the page in sight plays. */
  isActive?: boolean;
  /** The post isn't on the server yet. */
  isWaiting?: boolean;
  aspectRatio?: number;
  borderRadius?: number;
}

/**
 * The import sits inside the function, so loading this gallery doesn't by itself load the
 * fullscreen view.
 */
const FullscreenMedia = lateComponent(async () => (await import('./FullscreenMedia')).FullscreenMedia);
/**
 * One shared array, so that a missing `media` keeps its identity between renders and isn't sorted
 * anew.
 */
const none: readonly PostMediaItem[] = [];

/** The photos and the film of a post. */
export function RunPostMediaGallery({
  media = none,
  isActive = false,
  isWaiting,
  aspectRatio = 4 / 3,
  borderRadius = radius.field,
}: RunPostMediaGalleryProps) {
  // Copied first, because `sort` changes its array in place. `page` and `openIndex` both count in
  // this sorted order.
  const items = useMemo(() => [...media].sort((a, b) => a.order - b.order), [media]);
  const [page, setPage] = useState(0);
  // Null means closed. Compare with null and not by truth, as 0 is the first item.
  const [openIndex, setOpenIndex] = useState<number | null>(null);
  if (items.length === 0) return null;

  const pages = items.map((item, index) => (
    <GalleryItem
      key={item.id}
      item={item}
      isWaiting={isWaiting}
      isShown={isActive && index === page && openIndex === null}
      onOpen={() => setOpenIndex(index)}
    />
  ));
  return (
    <View style={[styles.frame, { aspectRatio, borderRadius }]}>
      {items.length === 1 ? (
        pages
      ) : (
        <>
          <Pager style={styles.fill} onPageSelected={({ nativeEvent }) => setPage(nativeEvent.position)}>
            {pages}
          </Pager>
          <Dots count={items.length} page={page} />
        </>
      )}
      {openIndex !== null && (
        <FullscreenMedia items={items} startIndex={openIndex} onClose={() => setOpenIndex(null)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden', backgroundColor: color.ground },
  fill: { flex: 1 },
});
