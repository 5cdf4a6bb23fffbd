/*
 * Shows today's readiness with its reasons, or explains why there is none. The screen triggers the
 * loading, the store holds the results, and Content picks what to draw from them. A missing score
 * can mean three things: the history is still on its way, no score has ever been there, or the
 * latest nights are missing. The checks in Content run in that order, and each relies on those
 * before it.
 */
import { useCallback, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { RefreshControl } from '@/shell/gestures/RefreshControl';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { goBack, openSection } from '@/shell/navigation';
import { color, radius, readinessColor, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { Icon } from '@/shell/widgets/Icon';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { Spinner } from '@/shell/widgets/Spinner';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';

import type { ReadinessScore } from '../records';
import { useReadinessStore } from '../store';
import { useReadinessUpkeep } from '../useReadinessUpkeep';
import { Glossary } from '../wellness/Glossary';
import { RecentSignals } from '../wellness/RecentSignals';
import { ScoreTrend } from '../wellness/ScoreTrend';
import { SignalTiles } from '../wellness/SignalTiles';
import { vetoText, WEAR_IT } from '../wellness/texts';
import { TodaysCall } from '../wellness/TodaysCall';
import { WellnessHero } from '../wellness/WellnessHero';

/**
 * Reads the actions from the store when called, so it needs no hook and serves the upkeep, the
 * retry and the pull to refresh alike. The promise settles successfully once both loads are
 * through.
 */
const load = () => {
  const { loadReadiness, loadHistory } = useReadinessStore.getState();
  return Promise.all([loadReadiness(), loadHistory()]);
};
const leave = () => goBack('/(tabs)/home');
const connect = () => openSection('/(tabs)/profile/appsettings', { section: 'health' });

/** All about how ready somebody is today, and why. */
export function WellnessScreen() {
  // Turns true after the first complete load and stays so. It tells a history that is still
  // awaited from one that couldn't be had, as both are null in the store.
  const [isAsked, setIsAsked] = useState(false);
  // The empty dependency list keeps the function the same on every render, including the one that
  // setIsAsked causes.
  useReadinessUpkeep(useCallback(() => load().then(() => setIsAsked(true)), []));
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Readiness" onBack={leave} />
      <Content isAsked={isAsked} />
    </View>
  );
}

function Content({ isAsked }: { isAsked: boolean }) {
  const { readiness, history, hasFailed } = useReadinessStore();
  const bottomSpace = useBottomSpace();
  // A failure shows just when there is no readiness at all; one loaded earlier stays on the
  // screen.
  if (!readiness) return hasFailed ? <NotLoaded what="Your readiness" onRetry={() => void load()} /> : <Loading />;
  const { score } = readiness;
  // Without a score, it is the earlier nights that say why.
  if (score === null && !history && !isAsked) return <Loading />;
  // Also reached with a null history once loading is through. The button needs a history with
  // exactly 0 nights: with 2 nights, or with no history to judge by, there is none.
  if (score === null && !history?.scores.length) {
    return (
      <EmptyState
        icon="heart-pulse"
        title="Still learning your baseline"
        message="A few more nights of HRV, resting heart rate and sleep from your watch and the daily readiness score appears here."
        // Who has nights here already has connected it.
        actions={history?.days.length === 0 ? [{ label: 'Connect your watch', icon: 'watch', onPress: connect }] : []}
      />
    );
  }
  // From here on there is a score, which may be 0, or at least one earlier score. The history can
  // still be null beside a score, so the trend and the signals check for it. Passing score again
  // after the spread gives Today the type without null.
  return (
    <ScrollView
      refreshControl={<RefreshControl onRefresh={load} />}
      style={styles.scroller}
      contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}
    >
      {score === null ? (
        <EmptyState icon="sleep" title="Your last nights are missing" message={WEAR_IT} />
      ) : (
        <Today {...readiness} score={score} />
      )}
      {history && <ScoreTrend scores={history.scores} />}
      {history && <RecentSignals days={history.days} />}
      <Glossary />
    </ScrollView>
  );
}

/**
 * Takes a score that is a number, so the parts below needn't handle its absence. Vetoes come right
 * after the hero, ahead of the advice and the tiles; an empty list draws nothing.
 */
const Today = (readiness: ReadinessScore & { score: number }) => (
  <>
    <WellnessHero {...readiness} />
    {readiness.vetoes.map((veto) => (
      <View key={veto} style={styles.veto}>
        <Icon name="alert-octagon-outline" color={readinessColor.red} />
        <AppText style={styles.vetoText}>{vetoText(veto)}</AppText>
      </View>
    ))}
    <TodaysCall {...readiness} />
    <SignalTiles {...readiness} />
  </>
);

/**
 * The role and label tell a screen reader that something is loading.
 */
const Loading = () => (
  <View role="progressbar" aria-label="Loading" style={styles.loading}>
    <Spinner size={32} />
  </View>
);

/**
 * The flex on vetoText gives the text the width left beside the icon, so a long one wraps within
 * the row.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  scroller: { flex: 1 },
  content: { gap: space.s, paddingHorizontal: space.l },
  loading: { alignItems: 'center', paddingTop: 2 * space.xxxl },
  veto: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    borderRadius: radius.card,
    backgroundColor: color.badGround,
  },
  vetoText: { flex: 1 },
});
