import { useIsFocused, useLocalSearchParams, usePathname } from 'expo-router';
import { useScrollToTop } from 'expo-router/react-navigation';
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useSettingsStore } from '@/core/settings/store';
import { loadsFirst, runAfterFirstScreen } from '@/shell/firstScreen';
import { lateComponent } from '@/shell/lateComponent';
import { color, radius, size, space } from '@/shell/theme';
import { loadAfterLongAway } from '@/shell/useLoadWhenShown';
import { IconButton } from '@/shell/widgets/IconButton';
import { SearchButton } from '@/shell/widgets/buttons/SearchButton';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { useFeedStore } from '../clips/store';
import { VideosFeed } from '../clips/widgets/VideosFeed';
import { LiveFeedSegmentPager } from '../tab/LiveFeedSegmentPager';
import { loadActivity, openOnPosts } from '../tab/openOnPosts';
import { SegmentPill, segments, type LiveFeedSegment } from '../tab/SegmentPill';

const ActivityFeedList = lateComponent(async () => (await loadActivity()).ActivityFeedList);
const FeedFilterSheet = lateComponent(async () => (await import('../tab/FeedFilterSheet')).FeedFilterSheet);
const HiddenPostNotice = lateComponent(async () => (await import('../tab/HiddenPostNotice')).HiddenPostNotice);

const TIME_TO_SETTLE_MS = 500;

const isSegment = (name: string | undefined): name is LiveFeedSegment =>
  (segments as readonly (string | undefined)[]).includes(name);

/** The screen on which the app opens: clips, and beside them what the viewer's people have posted. */
export function LiveFeedTab() {
  const params = useLocalSearchParams<{ segment?: string; t?: string; hides?: string }>();
  const { segment: wanted, t: wantedAt } = params;
  const [selected, setSelected] = useState<LiveFeedSegment>(isSegment(wanted) ? wanted : 'media');
  const [isActivityMounted, setIsActivityMounted] = useState(selected === 'activity');
  const [areClipsMounted, setAreClipsMounted] = useState(selected === 'media');
  const [isFiltering, setIsFiltering] = useState(false);
  /** The viewer has just posted what this screen doesn't show. */
  const [hidesPost, setHidesPost] = useState(params.hides !== undefined);
  /** How often the page in sight was to begin at its top again: after posting, and by a tap on where one is. */
  const [returns, setReturns] = useState(0);
  const goToTop = () => setReturns((before) => before + 1);
  useScrollToTop(useRef({ scrollToTop: goToTop }));
  const top = Math.max(useInsets().top, 12) + space.s;

  const mount = (segment: LiveFeedSegment) =>
    segment === 'activity' ? setIsActivityMounted(true) : setAreClipsMounted(true);
  // The page that opens first has the line to itself.
  const openFirst = useEffectEvent(() => {
    if (!areClipsMounted) openOnPosts();
  });
  useLayoutEffect(() => {
    openFirst();
    return runAfterFirstScreen(() => setAreClipsMounted(true));
  }, []);
  const select = (segment: LiveFeedSegment) => {
    mount(segment);
    setSelected(segment);
  };
  const request = `${wanted} ${wantedAt}`;
  const [answered, setAnswered] = useState(request);
  if (answered !== request) {
    setAnswered(request);
    setHidesPost(params.hides !== undefined);
    if (isSegment(wanted)) {
      select(wanted);
      goToTop();
    }
  }
  const selectAgain = useEffectEvent(() => {
    if (isSegment(wanted)) select(wanted);
  });
  useEffect(() => {
    // Once more, for a pager that was still on its way elsewhere.
    const timer = setTimeout(() => selectAgain(), TIME_TO_SETTLE_MS);
    return () => clearTimeout(timer);
  }, [request]);

  const isActivity = selected === 'activity';
  return (
    <View style={styles.screen}>
      {areClipsMounted && <ClipLoader />}
      <LiveFeedSegmentPager
        selectedIndex={segments.indexOf(selected)}
        onPageSelected={(index) => select(segments[index]!)}
        onPageWillActivate={(index) => mount(segments[index]!)}
        media={areClipsMounted && <VideosFeed suspended={isActivity} top={top + size.headerButton} returns={returns} />}
        activity={
          isActivityMounted && (
            <ActivityFeedList topInset={top + size.headerButton + space.s} active={isActivity} returns={returns} />
          )
        }
      />
      <View style={[styles.bar, { top }]}>
        <View style={styles.side} />
        <SegmentPill selected={selected} onSelect={(segment) => (segment === selected ? goToTop() : select(segment))} />
        <View style={[styles.side, styles.buttons]}>
          {isActivity && <FilterButton onPress={() => setIsFiltering(true)} />}
          <SearchButton size={size.headerButton} />
        </View>
      </View>
      {hidesPost && <HiddenPostNotice onEnd={() => setHidesPost(false)} />}
      {isFiltering && <FeedFilterSheet onClose={() => setIsFiltering(false)} />}
    </View>
  );
}

/** Loads the clips each time the screen comes to show, and when it was left open for a while. */
function ClipLoader() {
  // The app opens on this screen, but under the address "/" an empty one still covers it for a moment.
  const isOpening = usePathname() === '/';
  const isShown = useIsFocused() || isOpening;
  // Asks before the screen is painted, which takes a slow phone a while.
  useLayoutEffect(() => {
    if (!isShown) return;
    const { refreshFeed } = useFeedStore.getState();
    loadsFirst(refreshFeed());
    return loadAfterLongAway(refreshFeed);
  }, [isShown]);
  return null;
}

function FilterButton({ onPress }: { onPress(): void }) {
  const isOn = useSettingsStore((store) => store.feedHiddenKinds.length > 0);
  return (
    <View>
      <IconButton round icon="tune-variant" label="Filter feed" color={isOn ? 'accent' : 'soft'} onPress={onPress} />
      {isOn && <View style={styles.dot} />}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  bar: { position: 'absolute', left: space.l, right: space.l, flexDirection: 'row', pointerEvents: 'box-none' },
  // The same on both sides, so that the middle stays there; on a small phone it makes room for the buttons.
  side: { flex: 1, pointerEvents: 'box-none' },
  buttons: {
    minWidth: 2 * (size.headerButton + space.s),
    flexDirection: 'row',
    justifyContent: 'flex-end',
    gap: space.s,
  },
  dot: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 10,
    height: 10,
    borderWidth: 2,
    borderColor: color.ground,
    borderRadius: radius.pill,
    backgroundColor: color.accent,
    pointerEvents: 'none',
  },
});
