/*
 * Shows this week's standings as three tabs over a single list: the own league, friends and
 * runners. Somebody who isn't logged in gets a prompt instead, and the boards are neither mounted
 * nor loaded from here. Boards takes its data from the league store, loads it on mounting and
 * again on coming back, and picks the standings of the chosen tab. Over the list it shows either
 * last week's ceremony or a new level, never both.
 */
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIsFocused, useRouter } from 'expo-router';

import { useAuthStore } from '@/core/session/store';
import { CelebrationOverlay } from '@/shell/celebration/CelebrationOverlay';
import { Segmented } from '@/shell/form';
import { goBack, openSection, SIGN_IN_PATH } from '@/shell/navigation';
import { GrowingList } from '@/shell/lists/GrowingList';
import { loadWhenBack } from '@/shell/useLoadWhenShown';
import { color, space } from '@/shell/theme';
import { EmptyState, type EmptyStateAction, type EmptyStateProps } from '@/shell/widgets/EmptyState';
import { IconButton } from '@/shell/widgets/IconButton';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';
import { celebrationOf } from '../ceremony';
import type { LeagueStanding, RunnerStanding } from '../records';
import { useLeagueStore } from '../store';
import { BoardSkeleton } from '../widgets/BoardSkeleton';
import { LeagueHead } from '../widgets/LeagueHead';
import { LeagueHeadSkeleton } from '../widgets/LeagueHeadSkeleton';
import { LeagueInfoSheet } from '../widgets/LeagueInfoSheet';
import { LevelUp } from '../widgets/LevelUp';
import { RunnerStandingRow } from '../widgets/RunnerStandingRow';
import { StandingRow } from '../widgets/StandingRow';
import { TierHeading } from '../widgets/TierHeading';
import { XPTodaySheet } from '../widgets/XPTodaySheet';
import { zoneBoundaries } from '../zones';

/**
 * A new tab needs an entry in TABS, in `nobody` and in the lookup of standings within Boards.
 */
type BoardTab = 'league' | 'friends' | 'runners';

const TABS: readonly { value: BoardTab; label: string }[] = [
  { value: 'league', label: 'My league' },
  { value: 'friends', label: 'Friends' },
  { value: 'runners', label: 'Runners' },
];

const findPeople: EmptyStateAction = {
  label: 'Find people to follow',
  icon: 'account-search-outline',
  // Opens the section without the router hook, so the action can be a constant outside the
  // components.
  onPress: () => openSection('/(tabs)/explore'),
};

/**
 * For boards that were loaded and turned out empty. A board that couldn't be loaded shows
 * NotLoaded instead, so nobody is told to start a league they may already be in.
 */
const nobody: Record<BoardTab, EmptyStateProps> = {
  league: {
    icon: 'trophy-outline',
    title: 'Your league starts with you',
    message: 'Any run, walk or workout this week earns XP and seats you in a league.',
  },
  friends: {
    icon: 'trophy-outline',
    title: 'No friends on the board yet',
    message: 'Follow other athletes to race them here every week.',
    actions: [findPeople],
  },
  runners: {
    icon: 'run-fast',
    title: 'No runs on the board yet',
    message:
      "Weekly kilometres across your league and the runners you follow. Walks don't count here — this one's for the runners.",
  },
};

/** This week's leagues. */
export function LeaguesScreen() {
  const router = useRouter();
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  // The sheet is mounted just while it is open, so each opening starts afresh.
  const [isExplained, setIsExplained] = useState(false);
  return (
    <View style={styles.screen}>
      <ScreenHeader
        title="Leagues"
        leading={
          <IconButton round icon="arrow-left" label="Back" color="text" onPress={() => goBack('/workouts/live_feed')} />
        }
        actions={
          <IconButton round icon="information-outline" label="How leagues work" onPress={() => setIsExplained(true)} />
        }
      />
      {isLoggedIn ? (
        <Boards />
      ) : (
        <View style={styles.middle}>
          <EmptyState
            icon="trophy-outline"
            title="Log in to see your league"
            actions={[{ label: 'Log in', onPress: () => router.push(SIGN_IN_PATH) }]}
          />
        </View>
      )}
      {isExplained && <LeagueInfoSheet onClose={() => setIsExplained(false)} />}
    </View>
  );
}

/**
 * A component of its own, so that its hooks, and with them the loading, begin at login and end at
 * logout.
 */
function Boards() {
  const router = useRouter();
  // `isLoading` merely chooses between a skeleton and the retry while there is nothing to show.
  // Standings that the store still holds stay on screen during a refresh.
  const { board, friends, runners, reachedLevel, isLoading, loadBoards, closeCeremony } = useLeagueStore();
  // Holds the ceremony back while another screen covers this one; it appears when this one has the
  // focus again.
  const isFocused = useIsFocused();
  // Somebody may stand on several boards at once, which is why the list's keys carry the tab as
  // well as the username.
  const [tab, setTab] = useState<BoardTab>('league');
  const [isTodayOpen, setIsTodayOpen] = useState(false);
  // Loads at once, then leaves later loads to `loadWhenBack`. What that returns becomes the
  // effect's cleanup, so the `return` must stay.
  useEffect(() => {
    void loadBoards();
    // In the morning there may be another league, and today's points are those of another day.
    return loadWhenBack(loadBoards);
  }, [loadBoards]);
  const openProfile = useCallback(
    (username: string) => router.push({ pathname: '/users/[username]', params: { username } }),
    [router],
  );

  // An empty list and a missing one mean different things: the first was answered and shows
  // `nobody`, the second shows a skeleton or the retry. Runners without a kilometre are dropped
  // here, before that choice, so a board of walkers alone counts as empty. The `km` field also
  // tells the two kinds of standing apart when a row is drawn.
  const standings: readonly (LeagueStanding | RunnerStanding)[] | null | undefined = {
    league: board?.standings,
    friends,
    runners: runners?.filter(({ km }) => km > 0),
  }[tab];
  // The marks are looked up by row index, so they fit only as long as the list shows the league's
  // standings unfiltered and in the same order. The other tabs pass an empty list and get no
  // marks.
  const marks = zoneBoundaries(tab === 'league' && board ? board.standings : []);

  return (
    <>
      <GrowingList
        data={standings ?? []}
        keyExtractor={({ username }) => `${tab} ${username}`}
        getItemType={() => tab}
        renderItem={({ item, index }) =>
          'km' in item ? (
            <RunnerStandingRow standing={item} onPress={openProfile} />
          ) : (
            <StandingRow standing={item} showsZone={tab === 'league'} mark={marks.get(index)} onPress={openProfile} />
          )
        }
        onRefresh={loadBoards}
        ListHeaderComponent={
          <View style={styles.head}>
            {board && <LeagueHead board={board} onToday={() => setIsTodayOpen(true)} />}
            {board && <TierHeading board={board} showsSeat={tab === 'league'} />}
            {!board && isLoading && <LeagueHeadSkeleton />}
            <Segmented options={TABS} value={tab} onChange={(next) => setTab(next)} />
          </View>
        }
        ListEmptyComponent={
          standings ? (
            <EmptyState {...nobody[tab]} />
          ) : isLoading ? (
            <BoardSkeleton />
          ) : (
            <NotLoaded what="The boards" onRetry={() => void loadBoards()} />
          )
        }
      />
      {board && isTodayOpen && <XPTodaySheet today={board.today} onClose={() => setIsTodayOpen(false)} />}
      {board?.ceremony ? (
        <CelebrationOverlay visible={isFocused} {...celebrationOf(board.ceremony)} onDone={closeCeremony} />
      ) : (
        <LevelUp level={reachedLevel} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  middle: { flex: 1, justifyContent: 'center' },
  // Its first line stands clear of the header's fade.
  head: { gap: space.l, paddingTop: space.s, paddingHorizontal: space.l, paddingBottom: space.s },
});
