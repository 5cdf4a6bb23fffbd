import { useEffect, useRef, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { Pager, type PagerHandle } from '@/shell/gestures/Pager';

/** A move that hasn't arrived by then was cut short. */
const LONGEST_MOVE_MS = 450;

interface LiveFeedSegmentPagerProps {
  selectedIndex: number;
  onPageSelected(index: number): void;
  /** A swipe has begun to move towards that page. */
  onPageWillActivate?(index: number): void;
  media: ReactNode;
  activity: ReactNode;
}

/** The two pages of the feed. It goes to the selected one, and tells where a swipe has ended. */
export function LiveFeedSegmentPager({
  selectedIndex,
  onPageSelected,
  onPageWillActivate,
  media,
  activity,
}: LiveFeedSegmentPagerProps) {
  const pager = useRef<PagerHandle>(null);
  const settled = useRef(selectedIndex);
  /** Where it is, or is on its way to: somebody can change their mind before it arrives. */
  const heading = useRef(selectedIndex);
  useEffect(() => {
    if (selectedIndex === heading.current) return;
    heading.current = selectedIndex;
    pager.current!.setPage(selectedIndex);
    const timer = setTimeout(() => {
      if (settled.current !== selectedIndex) pager.current?.setPageWithoutAnimation(selectedIndex);
    }, LONGEST_MOVE_MS);
    return () => clearTimeout(timer);
  }, [selectedIndex]);

  return (
    <Pager
      ref={pager}
      initialPage={selectedIndex}
      onPageSelected={({ nativeEvent: { position } }) => {
        settled.current = position;
        heading.current = position;
        onPageSelected(position);
      }}
      onPageScroll={({ nativeEvent: { position, offset } }) => {
        if (offset > 0) onPageWillActivate?.(position + 1);
      }}
      style={styles.pager}
    >
      {media}
      {activity}
    </Pager>
  );
}

const styles = StyleSheet.create({ pager: { flex: 1 } });
