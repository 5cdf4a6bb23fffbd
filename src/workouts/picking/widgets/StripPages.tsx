import { useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Pager, type PagerHandle } from '@/shell/gestures/Pager';
import { color, duration, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Eased } from '@/shell/widgets/look/Eased';
import { Touchable } from '@/shell/widgets/Touchable';

export interface StripPagesProps {
  /** What the pages are, for a screen reader. */
  label: string;
  pages: readonly { title: string; content: ReactNode }[];
  /** The place of the page that shows. */
  shown: number;
  onShow(page: number): void;
}

/** Pages under a strip of their titles. Each is drawn when it is first wanted, and then stays as it was left. */
export function StripPages({ label, pages, shown, onShow }: StripPagesProps) {
  const [wanted, setWanted] = useState([shown]);
  if (!wanted.includes(shown)) setWanted([...wanted, shown]);
  const pager = useRef<PagerHandle>(null);
  useEffect(() => pager.current?.setPage(shown), [shown]);

  return (
    <>
      <View role="tablist" aria-label={label} style={styles.strip}>
        {pages.map(({ title }, page) => (
          <Touchable
            key={title}
            role="tab"
            aria-selected={page === shown}
            onPress={() => onShow(page)}
            style={styles.tab}
          >
            <AppText
              type="actionMedium"
              color={page === shown ? 'accent' : 'muted'}
              numberOfLines={1}
              // Beyond it, three titles would be cut off on a narrow phone.
              maxFontSizeMultiplier={1.1}
            >
              {title}
            </AppText>
            <Eased at={page === shown ? 1 : 0} opacity={[0, 1]} duration={duration.base} style={styles.indicator} />
          </Touchable>
        ))}
      </View>
      <Pager ref={pager} scrollEnabled={false} style={styles.pages}>
        {pages.map(
          ({ title, content }, page) =>
            wanted.includes(page) && (
              <View key={title} style={styles.page}>
                {content}
              </View>
            ),
        )}
      </Pager>
    </>
  );
}

const styles = StyleSheet.create({
  strip: { flexDirection: 'row', paddingHorizontal: space.l },
  // Where all titles together leave little room, each takes what it needs.
  tab: {
    flexGrow: 1,
    flexShrink: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: size.touch,
    paddingHorizontal: space.xs,
  },
  indicator: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: 3,
    borderRadius: radius.pill,
    backgroundColor: color.accent,
  },
  pages: { flex: 1 },
  page: { flex: 1 },
});
