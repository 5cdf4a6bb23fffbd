/*
 * Lists the people who liked a post in a sheet, and leads from a row to that person's profile.
 * `LikersSheet` mounts `OpenSheet` only while visible, and its key gives each post a fresh one.
 * That one makes a store for the post, asks for the first page when shown, and lets the list ask
 * for more as it nears its end. While the list is empty, loading and failure are checked before it
 * says that there are no kudos.
 */
import { useCallback, useMemo } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useRouter } from 'expo-router';

import { GrowingList } from '@/shell/lists/GrowingList';
import { size, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { LevelChip } from '@/shell/widgets/signs/LevelChip';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';
import { Sheet } from '@/shell/widgets/layers/Sheet';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

import { displayName } from '../card/texts';
import { createLikersStore, type PostLiker } from '../likers';

/**
 * `postId` matters even while the sheet is open: a change of it remounts the content, so likers of
 * two posts never share a list.
 */
export interface LikersSheetProps {
  postId: string;
  visible: boolean;
  onClose(): void;
}

/**
 * Share of the window's height that the list takes, full or empty: in a window 800 high, 480. The
 * sheet thus keeps its size when the spinner gives way to rows.
 */
const HIGH = 0.6;

/** Who gave kudos to a post. */
export const LikersSheet = ({ visible, ...sheet }: LikersSheetProps) =>
  visible ? <OpenSheet key={sheet.postId} {...sheet} /> : null;

/**
 * Split from `LikersSheet` so that its hooks, and the store they make, exist only while the sheet
 * is open.
 */
function OpenSheet({ postId, onClose }: Omit<LikersSheetProps, 'visible'>) {
  const router = useRouter();
  const { height } = useWindowDimensions();
  // The memo keeps one store for as long as the post stays the same. Made anew on each render, it
  // would lose the likers already loaded.
  const useLikers = useMemo(() => createLikersStore(postId), [postId]);
  const { items, isLoadingMore, hasFailedMore, loadMore } = useLikers();
  useLoadWhenShown(
    useCallback(() => {
      // Reads the items at the moment of the call instead of from the render. The callback
      // therefore needn't depend on `items`, which would change it with each page, and a list that
      // already has rows isn't asked for again here.
      if (useLikers.getState().items.length === 0) void loadMore();
    }, [useLikers, loadMore]),
  );

  // Closes before it navigates, so that the sheet doesn't stay open over the profile. The name is
  // encoded because it becomes one segment of the path: a slash within it would otherwise split
  // the route.
  const open = ({ username }: PostLiker) => {
    onClose();
    router.push(`/users/${encodeURIComponent(username)}`);
  };
  return (
    <Sheet name="Kudos" closesOutside={false} onClose={onClose}>
      <View style={styles.head}>
        <Icon name="lightning-bolt" color="accent" />
        <AppText type="title" role="heading" style={styles.title}>
          Kudos
        </AppText>
        <IconButton icon="close" label="Close" round onPress={onClose} ground="control" />
      </View>
      <View style={{ height: height * HIGH }}>
        <GrowingList
          data={items}
          keyExtractor={({ username }) => username}
          renderItem={({ item }) => <LikerRow liker={item} onPress={open} />}
          onEndReached={() => void loadMore()}
          onEndReachedThreshold={0.5}
          isLoadingMore={isLoadingMore}
          hasFailedMore={hasFailedMore}
          ListEmptyComponent={
            isLoadingMore ? (
              <View style={styles.waiting}>
                <Spinner />
              </View>
            ) : hasFailedMore ? (
              <NotLoaded what="The kudos" onRetry={() => void loadMore()} />
            ) : (
              <EmptyState compact icon="lightning-bolt-outline" title="No kudos yet" />
            )
          }
        />
      </View>
    </Sheet>
  );
}

/**
 * The name may shrink and is cut to one line, which leaves room for the level beside it. The user
 * name below is also the list's key, so it must be unique among the likers.
 */
const LikerRow = ({ liker, onPress }: { liker: PostLiker; onPress(liker: PostLiker): void }) => (
  <Touchable role="link" onPress={() => onPress(liker)} style={styles.row}>
    <CachedAvatar uri={liker.avatarUrl} size={40} label={liker.username} />
    <View style={styles.texts}>
      <View style={styles.name}>
        <AppText type="bodyStrong" numberOfLines={1} style={styles.who}>
          {displayName(liker)}
        </AppText>
        <LevelChip level={liker.level} />
      </View>
      <AppText type="caption" color="muted" numberOfLines={1}>{`@${liker.username}`}</AppText>
    </View>
    <Icon name="chevron-right" size={size.iconMedium} color="muted" />
  </Touchable>
);

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginBottom: space.s },
  title: { flex: 1 },
  waiting: { alignItems: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 56 },
  texts: { flex: 1 },
  name: { flexDirection: 'row', gap: space.s },
  who: { flexShrink: 1 },
});
