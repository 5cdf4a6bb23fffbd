/*
 * Shows the Home tab: a request to sign in, or the day's dashboard for somebody who is logged in.
 * The signed-in part mounts the upkeep hook, which sets off the loads, and the part below the
 * greeting only reads the stores that those loads fill. From them it chooses between a skeleton, a
 * failure notice with a retry, the panels, and a prompt for a first entry. Pulling down and
 * retrying both go through the home store's loadSummary, so they end in the same states.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';
import { useRunningStore } from '@/running/store';
import { usePlanWeek } from '@/running/usePlanWeek';
import { openSection, SIGN_IN_PATH } from '@/shell/navigation';
import { RefreshControl } from '@/shell/gestures/RefreshControl';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { IconButton } from '@/shell/widgets/IconButton';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { SearchButton } from '@/shell/widgets/buttons/SearchButton';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';

import { useCheckInStore } from '../checkInStore';
import { HomeSkeleton } from '../HomeSkeleton';
import { HomePanels } from '../panels/HomePanels';
import { CustomizeSheet } from '../preferences/CustomizeSheet';
import { useHomePrefsStore } from '../preferences/store';
import { useHomeStore } from '../store';
import { ActivityStreakCard } from '../streak/ActivityStreakCard';
import { useHomeUpkeep } from '../useHomeUpkeep';

/**
 * The two cases are separate components so that the upkeep and the loads of Home run only while
 * somebody is logged in. Logging out unmounts Home and drops its local state with it.
 */
export function HomeScreen() {
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  return isLoggedIn ? <Home /> : <SignedOut />;
}

function SignedOut() {
  const router = useRouter();
  return (
    <View style={[styles.screen, styles.signedOut]}>
      <EmptyState
        icon="home-outline"
        title="Sign in to see your stats"
        actions={[{ label: 'Log in', onPress: () => router.push(SIGN_IN_PATH) }]}
      />
    </View>
  );
}

/** The day at a glance, in the order that somebody has chosen. */
function Home() {
  useHomeUpkeep();
  const loadSummary = useHomeStore((store) => store.loadSummary);
  // A first name of nothing but spaces trims to an empty string, which || passes over in favour of
  // the username; ?? would keep it. If both are empty the greeting falls back to a line without a
  // name.
  const name = useProfileStore((store) => store.firstName.trim() || store.username);
  // The sheet is mounted only while this is true, so each opening starts with new component state.
  const [isCustomizing, setIsCustomizing] = useState(false);
  const bottomSpace = useBottomSpace(space.xl);
  return (
    <View style={styles.screen}>
      <ScreenHeader
        title="Home"
        actions={
          <>
            <SearchButton size={size.headerButton} />
            <IconButton
              icon="pencil-outline"
              label="Customize dashboard"
              round
              onPress={() => setIsCustomizing(true)}
            />
          </>
        }
      />
      <ScrollView
        refreshControl={<RefreshControl onRefresh={loadSummary} />}
        showsVerticalScrollIndicator={false}
        style={styles.scroller}
        contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}
      >
        <AppText type="small" color="soft">
          {name ? `Welcome back, ${name}` : 'Your training at a glance'}
        </AppText>
        <Day />
      </ScrollView>
      {isCustomizing && <CustomizeSheet onClose={() => setIsCustomizing(false)} />}
    </View>
  );
}

function Day() {
  const { summary, hasFailed, loadSummary } = useHomeStore();
  const goal = useRunningStore((store) => store.goal);
  const { week, isKnown } = usePlanWeek();
  // A closedWeek of undefined keeps the skeleton up, while any other value, null included, counts
  // as known. Once hasAsked is true the page no longer waits for the plan week.
  const { closedWeek, hasAsked } = useCheckInStore();
  // It stands high up, and would push down what somebody reads already.
  const isCheckInKnown = closedWeek !== undefined && (isKnown || hasAsked);
  const isArranged = useHomePrefsStore((store) => store.loaded);
  // This has to come before the skeleton: a first load that failed leaves the summary null, and
  // the skeleton would then stay for good. When a summary is there already, a failed reload is
  // passed over and the older numbers stay in view.
  if (!summary && hasFailed) {
    return <NotLoaded what="Your day" onRetry={() => void loadSummary()} />;
  }
  if (!summary || !isArranged || !isCheckInKnown) return <HomeSkeleton />;
  const { activityStreak: streak, nutrition, weight, running, lifting } = summary;
  // One block that is not null is enough for the panels. The streak is left out, so somebody with
  // a streak but none of these blocks sees the streak card above the prompt for first data.
  const hasData = nutrition ?? weight ?? running ?? lifting ?? week?.weeklyReview;
  // A streak of 0 days gets no card. The !! matters there, since React Native cannot render a bare
  // 0 outside of a text element.
  return (
    <>
      {!!streak?.currentDays && <ActivityStreakCard {...streak} />}
      {hasData ? <HomePanels summary={summary} goal={goal} planWeek={week} /> : <NoData />}
    </>
  );
}

function NoData() {
  const router = useRouter();
  return (
    <EmptyState
      icon="rocket-launch-outline"
      title="Let's get your first data in"
      message="Log a workout, start a run, or connect your watch — your dashboard fills in as you go."
      actions={[
        { label: 'Log a workout', icon: 'dumbbell', onPress: () => openSection('/(tabs)/workouts') },
        { label: 'Start a run', icon: 'run', onPress: () => router.navigate('/running') },
        {
          label: 'Connect your watch',
          icon: 'watch',
          onPress: () => router.push({ pathname: '/(tabs)/profile/appsettings', params: { section: 'health' } }),
        },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  signedOut: { justifyContent: 'center' },
  scroller: { flex: 1 },
  content: { flexGrow: 1, gap: space.s, paddingHorizontal: space.l },
});
