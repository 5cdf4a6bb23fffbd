/*
 * Shows who follows a person or whom they follow, with one component behind both routes. The route
 * gives the user name and the kind, and FollowListOf creates a store for them, loads it when shown
 * and passes its people and actions to PeopleList. What stands in place of an empty list is chosen
 * from the store's answer.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocalSearchParams } from 'expo-router';

import { goBack } from '@/shell/navigation';
import { color, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { createFollowList, type FollowListKind } from '../followList';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';
import { PeopleList } from '../widgets/PeopleList';
import { PeopleSkeleton } from '../widgets/PeopleSkeleton';

/**
 * The keys are the values of FollowListKind, which also end the address the list is loaded from.
 */
const about = {
  followers: { title: 'Followers', nobody: 'No followers yet' },
  following: { title: 'Following', nobody: 'Not following anyone yet' },
} as const;

function FollowListScreen({ kind }: { kind: FollowListKind }) {
  const { username = '' } = useLocalSearchParams<{ username?: string }>();
  // The key makes another user name mount a new component; without it the store of the person
  // before would stay in use.
  return <FollowListOf key={username} username={username} kind={kind} />;
}

export const FollowersRoute = () => <FollowListScreen kind="followers" />;
export const FollowingRoute = () => <FollowListScreen kind="following" />;

function FollowListOf({ username, kind }: { username: string; kind: FollowListKind }) {
  // The function given to useState runs on mount alone, so the list and its place survive later
  // renders.
  const [useFollowList] = useState(() => createFollowList(username, kind));
  // What remains in list are the people, those being followed, the state of loading more and the
  // actions on people.
  const { answer, isLoading, load, loadMore, ...list } = useFollowList();
  useLoadWhenShown(load);

  const { title, nobody } = about[kind];
  // A retry after a failure shows the skeleton again. 'private' and 'gone' are tested before this,
  // so they stay on screen during a reload.
  const isComing = answer === 'none' || isLoading;
  return (
    <View style={styles.screen}>
      <ScreenHeader title={title} onBack={() => goBack('/workouts/live_feed')}>
        <AppText color="muted" numberOfLines={1} style={styles.whose}>{`@${username}`}</AppText>
      </ScreenHeader>
      <PeopleList
        {...list}
        avatarSize={48}
        onEndReached={() => void loadMore()}
        empty={
          answer === 'known' ? (
            <EmptyState icon="account-group-outline" title={nobody} />
          ) : answer === 'private' ? (
            <EmptyState
              isLocked
              icon="lock-outline"
              title="This account is private"
              message="Only followers see this list."
            />
          ) : answer === 'gone' ? (
            <EmptyState icon="account-question-outline" title="Profile not found." />
          ) : isComing ? (
            <PeopleSkeleton />
          ) : (
            <NotLoaded what="This list" onRetry={() => void load()} />
          )
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  // Below the title, which begins after the arrow.
  whose: { marginTop: -space.m, marginLeft: 44 },
});
