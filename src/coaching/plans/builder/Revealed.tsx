import { useEffect, useRef, type ReactNode, type RefObject } from 'react';
import { View, type ScrollView } from 'react-native';

import { space } from '@/shell/theme';

export interface RevealedProps {
  scroller: RefObject<ScrollView | null>;
  /** All that scrolls. */
  page: RefObject<View | null>;
  children: ReactNode;
}

/** Scrolls to its content when that opens, since it may open below what shows. */
export function Revealed({ scroller, page, children }: RevealedProps) {
  const place = useRef<View>(null);
  useEffect(() => {
    if (!page.current) return;
    place.current?.measureLayout(page.current, (_left, top) =>
      scroller.current?.scrollTo({ y: top - space.xxl, animated: true }),
    );
  }, [scroller, page]);
  return <View ref={place}>{children}</View>;
}
