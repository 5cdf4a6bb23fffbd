import { ScrollView } from 'react-native';

import type { SnapScrollerProps } from './SnapScroller.types';

/**
 * A scroller that comes to rest at fixed places and tells it with `onMomentumScrollEnd`: wheels, carousels, pages.
 * It works inside a scroller of the same direction.
 */
export function SnapScroller({ knownLength, ...props }: SnapScrollerProps) {
  return (
    <ScrollView
      nestedScrollEnabled
      decelerationRate="fast"
      showsHorizontalScrollIndicator={false}
      showsVerticalScrollIndicator={false}
      {...props}
    />
  );
}
