/*
 * Shows the running dashboard to who is logged in, and an invitation to log in to everybody else.
 * Loading here means filling the running store, from which the segments take their data: when the
 * screen is shown, on a new day, on a new run and on a pull to refresh. Only the chosen segment is
 * mounted, so what has to outlast a switch (the history filter, the run to share, the refresh
 * state) is held here and handed down. A run picked in the history goes to share.open, and the
 * share sheet is there for as long as share.target is set.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { useRouter, useSegments } from 'expo-router';

import { useAuthStore } from '@/core/session/store';
import { useSettingsStore } from '@/core/settings/store';
import { syncIfEnabled } from '@/health/sync/store';
import { Segmented } from '@/shell/form/Segmented';
import { FlingArea } from '@/shell/gestures/FlingArea';
import { color, size } from '@/shell/theme';
import { useToday } from '@/shell/useToday';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { Button } from '@/shell/widgets/Button';
import { SignedOutScreen } from '@/shell/widgets/SignedOutScreen';
import { IconButton } from '@/shell/widgets/IconButton';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { SearchButton } from '@/shell/widgets/buttons/SearchButton';

import { goBack } from '../goBack';
import { useRunningStore } from '../store';
import { ShareRunSheet } from '../widgets/ShareRunSheet';
import type { RunFilter } from './history/HistoryFilter';
import { HistorySegment } from './HistorySegment';
import { PlanSegment } from './PlanSegment';
import { StatsSegment } from './StatsSegment';
import { TodaySegment } from './TodaySegment';
import { mayHaveWay, useRunShare } from './useRunShare';
import { useNewRuns } from './useNewRuns';

/**
 * The order is that of the tabs and also that of the flings in goTab. `as const` keeps the values
 * literal, so that Segment below follows from this list.
 */
const segments = [
  { value: 'today', label: 'Today' },
  { value: 'plan', label: 'Plan' },
  { value: 'stats', label: 'Stats' },
  { value: 'history', label: 'History' },
] as const;
type Segment = (typeof segments)[number]['value'];

/** Resolves when all have ended. What fails leaves what is known on screen. */
async function loadRunning(isWhole = false): Promise<void> {
  // Not awaited: a slow health sync must not hold up the refresh spinner, so the fetches below can
  // end before it does.
  void syncIfEnabled();
  await loadRuns(isWhole);
}

/** What changes with a new run. `isWhole` asks for all runs of the year anew. */
async function loadRuns(isWhole: boolean): Promise<void> {
  // Read through getState because this runs outside of rendering, where the store's hook can't be
  // called.
  const { fetchYear, fetchSummary, fetchPlan, fetchShoes } = useRunningStore.getState();
  // With allSettled one failed fetch neither stops the others nor rejects, which is why refresh
  // can clear its spinner without a catch.
  await Promise.allSettled([fetchPlan(), fetchYear(isWhole), fetchSummary(), fetchShoes()]);
}

/**
 * Kept outside the component, so useNewRuns gets the same function on each render. It skips the
 * health sync, and a run that may be old has the whole year fetched anew.
 */
const loadNewRuns = ({ mayBeOld }: { mayBeOld: boolean }) => void loadRuns(mayBeOld);

interface DashboardProps {
  onBack?(): void;
}

/** Running's main screen: a section of the tab bar, and a screen of its own for who comes from elsewhere. */
export function RunningDashboard() {
  // Within the tab bar there is nothing to go back to, so onBack stays undefined. The same value
  // later tells LogButton whether the header also has a back arrow.
  const onBack = useSegments()[0] === '(tabs)' ? undefined : goBack;
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  // Dashboard is a component of its own so that its hooks, and with them the loading, run only for
  // who is logged in.
  if (isLoggedIn) return <Dashboard onBack={onBack} />;
  return <SignedOutScreen title="Running" icon="run" invitation="Log in to see your running" onBack={onBack} />;
}

function Dashboard({ onBack }: DashboardProps) {
  const router = useRouter();
  const [segment, setSegment] = useState<Segment>('today');
  const canFling = useSettingsStore((store) => store.swipeTabsEnabled);
  const share = useRunShare();
  // Whoever looks at another segment in between finds the history as they left it.
  const [filter, setFilter] = useState<RunFilter>('all');

  // Another day has another session, also where the app has stayed open overnight.
  const today = useToday();
  // eslint-disable-next-line react-hooks/exhaustive-deps
  useLoadWhenShown(useCallback(() => loadRunning(), [today]));
  useNewRuns(loadNewRuns);
  const [refreshing, setRefreshing] = useState(false);
  // Asks for the whole year anew, unlike the load on showing the screen, which leaves isWhole
  // false.
  const refresh = useCallback(async () => {
    setRefreshing(true);
    await loadRunning(true);
    setRefreshing(false);
  }, []);
  const scroll = { refreshing, onRefresh: () => void refresh() };

  const goTab = (step: 1 | -1) => {
    // Past either end the index finds nothing and the fling is ignored: from 'today' a step of -1
    // gives segments[-1], from 'history' a step of 1 gives segments[4], both undefined.
    const next = segments[segments.findIndex(({ value }) => value === segment) + step];
    if (next) setSegment(next.value);
  };

  // The share sheet lies outside the segments, so it stays open whichever of them is shown. The
  // store counts in metres and the sheet in kilometres: 5000 becomes 5.
  return (
    <FlingArea enabled={canFling} onFling={goTab} style={styles.screen}>
      <ScreenHeader
        title="Running"
        onBack={onBack}
        actions={
          <>
            <SearchButton size={size.headerButton} />
            <IconButton
              icon="map-marker-path"
              label="Start a GPS run"
              round
              onPress={() => router.push('/running/live')}
            />
            <LogButton isPushed={!!onBack} />
          </>
        }
      >
        <Segmented label="Running" options={segments} value={segment} onChange={(chosen) => setSegment(chosen)} />
      </ScreenHeader>
      {segment === 'today' && <TodaySegment {...scroll} onShowPlan={() => setSegment('plan')} />}
      {segment === 'plan' && <PlanSegment {...scroll} />}
      {segment === 'stats' && <StatsSegment {...scroll} />}
      {segment === 'history' && (
        <HistorySegment {...scroll} onShare={share.open} filter={filter} onFilter={setFilter} />
      )}
      {share.target && (
        <ShareRunSheet
          visible
          runId={share.target.id}
          distanceKm={share.target.distance_m / 1000}
          durationS={share.target.duration_s}
          hasRoute={mayHaveWay(share.target)}
          posting={share.isPosting}
          onPost={(options) => void share.post(options)}
          onSkip={share.close}
          isWalk={share.target.run_type === 'walk'}
        />
      )}
    </FlingArea>
  );
}

/** Beside the back arrow, its label leaves a narrow phone no room for the title. */
const NARROW = 360;

/**
 * Shrinks to an icon only where both hold: a back arrow takes up room and the window is below
 * NARROW. A pushed screen 359 wide gets the icon, one 360 wide the full label, and so does a tab
 * of any width.
 */
function LogButton({ isPushed }: { isPushed: boolean }) {
  const router = useRouter();
  const isNarrow = useWindowDimensions().width < NARROW;
  const log = () => router.push('/running/log');
  return isPushed && isNarrow ? (
    <IconButton icon="plus" label="Log run" color="accent" ground="accentGround" round onPress={log} />
  ) : (
    <Button label="＋ Log run" kind="tonal" size="small" onPress={log} />
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
});
