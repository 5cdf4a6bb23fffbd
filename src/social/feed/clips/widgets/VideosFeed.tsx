import { useEffect, useEffectEvent, useMemo, useState, useSyncExternalStore } from 'react';
import { useIsFocused } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { subscribeConnectivity } from '@/core/connectivity';
import { useIsRecording } from '@/exercises/camera/useIsRecording';
import { usePreparedNeighbours } from '@/exercises/film/usePreparedNeighbours';
import { lifecycle } from '@/native/lifecycle';
import { lateComponent } from '@/shell/lateComponent';
import { ListEnd } from '@/shell/lists/ListEnd';
import { useKnownSize } from '@/shell/useKnownSize';
import { color, radius, space } from '@/shell/theme';
import { useHandler } from '@/shell/useHandler';

import type { MediaFeedItem } from '../records';
import { useFeedStore } from '../store';
import { ClipPages } from './ClipPages';
import { ClipSkeleton } from './ClipSkeleton';
import { FeedVideoPost } from './FeedVideoPost';
import { RunMediaFeedPost } from './RunMediaFeedPost';

const NoClips = lateComponent(async () => (await import('./NoClips')).NoClips);

/** So many clips before the end, the next page is asked for. */
const PAGE_AHEAD = 3;

export interface VideosFeedProps {
  /** Something else lies over it or beside it: nothing plays. */
  suspended?: boolean;
  /** What floats over the top of the screen ends here. */
  top: number;
  /** Goes up each time that the newest clip is to be the one in sight. */
  returns?: number;
}

/** Clips over the whole screen, one at a time. Whoever shows it has them loaded. */
export function VideosFeed({ suspended = false, top, returns = 0 }: VideosFeedProps) {
  const { items, isKnown, nextPage, error, refreshFeed, loadMore } = useFeedStore();
  const [{ height }, onLayout] = useKnownSize();
  const isFocused = useIsFocused();
  const isAppActive = useSyncExternalStore(lifecycle.subscribe, lifecycle.current) === 'active';
  const isRecording = useIsRecording();
  const isShown = isFocused && !suspended;
  const mayPlay = isShown && isAppActive && !isRecording;

  /**
   * Nobody watches anything until a film has begun or somebody has swiped: a fresh answer then still begins with the
   * newest clip.
   */
  const [watched, setWatched] = useState<{ key?: string; index: number }>({ index: 0 });
  const [begunKey, setBegunKey] = useState<string>();
  const found = items.findIndex(({ key }) => key === watched.key);
  const activeIndex = found >= 0 ? found : Math.max(0, Math.min(watched.index, items.length - 1));
  const active = items[activeIndex];
  const hasBegun = active !== undefined && begunKey === active.key;

  const begin = useHandler((key: string) => {
    if (key !== active?.key) return;
    // Whoever has swiped on in the same moment stays where they went.
    setWatched((latest) => (latest === watched ? { key, index: activeIndex } : latest));
    setBegunKey(key);
  });

  const watchFirst = () => setWatched({ key: useFeedStore.getState().items[0]?.key, index: 0 });
  const [returned, setReturned] = useState(returns);
  if (returned !== returns) {
    setReturned(returns);
    if (!suspended) watchFirst();
  }

  const isNearEnd = isShown && nextPage !== null && activeIndex >= items.length - PAGE_AHEAD;
  const goOn = useEffectEvent(() => {
    if (isNearEnd) void loadMore();
  });
  useEffect(() => goOn(), [isNearEnd, activeIndex, items.length]);
  // What was lost on its way comes with the connection.
  useEffect(() => subscribeConnectivity((isOnline) => isOnline && goOn()), []);

  return (
    <View style={styles.screen} onLayout={onLayout}>
      {!active && (isKnown || error ? <NoClips error={error} top={top} onRefresh={refreshFeed} /> : <ClipSkeleton />)}
      {active && height > 0 && (
        <ClipPages
          clips={items}
          activeIndex={activeIndex}
          height={height}
          isShown={isShown}
          top={top}
          onWatch={(index) => setWatched({ key: items[index]!.key, index })}
          onRefresh={async () => {
            await refreshFeed();
            watchFirst();
          }}
        >
          {(clip, index) => {
            const state = {
              isActive: mayPlay && index === activeIndex,
              shouldPreload: mayPlay && hasBegun && index === activeIndex + 1,
              onBegin: begin,
            };
            return clip.feedKind === 'run_post' ? (
              <RunMediaFeedPost post={clip} {...state} />
            ) : (
              <FeedVideoPost post={clip} {...state} />
            );
          }}
        </ClipPages>
      )}
      {isShown && hasBegun && <Lookahead clips={items} index={activeIndex} />}
      {active && activeIndex === items.length - 1 && <NextPageSign top={top} />}
    </View>
  );
}

/** Stores what comes next, once the clip that is watched has all that it needs. */
function Lookahead({ clips, index }: { clips: readonly MediaFeedItem[]; index: number }) {
  // A run's video is never played from the device, where it would lie under the name of an exercise.
  const films = useMemo(
    () => clips.map((clip) => (clip.feedKind === 'run_post' ? { ...clip, hlsUrl: null } : clip)),
    [clips],
  );
  usePreparedNeighbours(films, index);
  return null;
}

/** Below the tabs, since clips have their texts at the bottom. */
function NextPageSign({ top }: { top: number }) {
  const { loadingMore, hasFailedMore, loadMore } = useFeedStore();
  if (!loadingMore && !hasFailedMore) return null;
  return (
    <View style={[styles.nextPage, { top: top + space.s }]}>
      <View style={styles.sign}>
        <ListEnd
          isLoadingMore={loadingMore}
          hasFailedMore={hasFailedMore}
          onRetry={() => void loadMore()}
          color="text"
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  nextPage: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'box-none' },
  sign: { paddingHorizontal: space.l, borderRadius: radius.pill, backgroundColor: color.smoke },
});
