/*
 * Shows the history of one exercise as a callout, a line chart, some figures and a list of logs,
 * all drawn by one chosen metric. The exercise and the client come from the route,
 * useExerciseProgress loads the points, and metricsOf says which metrics they allow. The screen
 * itself only remembers the wanted metric and the chosen log; both may be undefined and then fall
 * back to the first metric and the newest log. Without points, NoLogs tells apart failed, empty
 * and still loading.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocalSearchParams } from 'expo-router';

import { Unknown } from '@/shell/widgets/waiting/Unknown';
import { Segmented } from '@/shell/form/Segmented';
import { FlingArea } from '@/shell/gestures/FlingArea';
import { GrowingList } from '@/shell/lists/GrowingList';
import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import type { ProgressHistoryPoint, ProgressSuggestion } from '../../progressRecords';
import { goBack } from '../../schedule/goBack';
import { Callout } from '../chart/Callout';
import { Figures } from '../chart/Figures';
import { HistoryRow } from '../chart/HistoryRow';
import { LineChart } from '../chart/LineChart';
import { getValue, metricsOf, type ProgressMetric } from '../chart/metrics';
import { Suggestion } from '../chart/Suggestion';
import { useExerciseProgress } from '../chart/useExerciseProgress';

type Params = { exerciseId: string; exerciseName?: string; clientId?: string; clientName?: string };

/** How one exercise has gone from log to log. */
export function ProgressChart() {
  const { exerciseId, exerciseName = 'Progress', clientId, clientName } = useLocalSearchParams<Params>();
  // Without a client in the address Number gives NaN, which becomes undefined here and so stands
  // for the viewer's own history.
  const { points, suggestion, hasFailed, retry } = useExerciseProgress(exerciseId, Number(clientId) || undefined);
  // While nothing is loaded an empty history still yields the reps metric, so there is always a
  // first one to fall back on below.
  const metrics = metricsOf(points ?? []);
  const [wanted, setWanted] = useState<string>();
  // The wish is kept by name and looked up at each render, because the list can change once the
  // points arrive. A name that the new list lacks falls back to its first metric.
  const metric = metrics.find(({ value }) => value === wanted) ?? metrics[0]!;
  /** Undefined for the newest log. */
  const [chosen, setChosen] = useState<number>();

  // Takes both the taps on the segments and the flings.
  const show = (next: string | undefined) => {
    // A fling past either end finds no metric and changes nothing.
    if (!next) return;
    setWanted(next);
    // Another metric starts again at the newest log.
    setChosen(undefined);
  };
  // The points run from oldest to newest, as the chart needs them; the list turns a copy around to
  // have the newest on top. The chosen index counts in the original order: of 5 logs the newest is
  // 4, even though it is the first row.
  return (
    <FlingArea onFling={(step) => show(metrics[metrics.indexOf(metric) + step]?.value)} style={styles.screen}>
      <ScreenHeader title={clientName ? `${clientName} · ${exerciseName}` : exerciseName} onBack={goBack}>
        {metrics.length > 1 && (
          <Segmented label="What is shown" options={metrics} value={metric.value} onChange={show} />
        )}
      </ScreenHeader>
      {points && points.length > 0 ? (
        <GrowingList
          tabIndex={0}
          data={points.toReversed()}
          extraData={metric}
          keyExtractor={({ sessionId }) => sessionId}
          renderItem={({ item }) => <HistoryRow metric={metric} point={item} />}
          ListHeaderComponent={
            <Overview {...{ metric, points, suggestion }} selected={chosen ?? points.length - 1} onSelect={setChosen} />
          }
        />
      ) : (
        <NoLogs isKnown={points !== null} hasFailed={hasFailed} onRetry={retry} />
      )}
    </FlingArea>
  );
}

interface OverviewProps {
  metric: ProgressMetric;
  /**
   * Must not be empty, since the selected point is read without a check.
   */
  points: readonly ProgressHistoryPoint[];
  suggestion: ProgressSuggestion | null;
  /**
   * An index into points, not into the reversed list.
   */
  selected: number;
  onSelect(index: number): void;
}

/**
 * Stands above the rows as the list's header and scrolls with them. The callout also gets the log
 * before the selected one, which is undefined when the oldest is selected.
 */
const Overview = ({ metric, points, suggestion, selected, onSelect }: OverviewProps) => (
  <View style={styles.overview}>
    {suggestion && <Suggestion {...suggestion} />}
    <Callout metric={metric} point={points[selected]!} previous={points[selected - 1]} />
    <LineChart
      logs={points.map((point) => ({ date: point.date, value: getValue(point, metric) }))}
      selected={selected}
      onSelect={onSelect}
    />
    <Figures metric={metric} points={points} />
    <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.heading}>
      History Log
    </AppText>
  </View>
);

interface NoLogsProps {
  isKnown: boolean;
  hasFailed: boolean;
  onRetry(): void;
}

/**
 * What stands in place of the list as long as there are no points to show.
 */
function NoLogs({ isKnown, hasFailed, onRetry }: NoLogsProps) {
  // Has to come first: after a failed first load the points are still null, and the placeholder
  // below would otherwise stay for good.
  if (hasFailed) {
    return (
      <EmptyState
        icon="cloud-off-outline"
        title="Could not load progress data."
        actions={[{ label: 'Try again', onPress: onRetry }]}
      />
    );
  }
  if (isKnown) {
    return (
      <EmptyState
        icon="chart-line"
        title="No data yet"
        message="Log workouts or complete sessions with this exercise to see progress."
      />
    );
  }
  // Failure has been dealt with above, so the placeholder is told that there is none.
  return (
    <View style={styles.overview}>
      <Unknown what="Logs" heights={[88, 180, 68, 68]} hasFailed={false} onRetry={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  overview: { gap: space.m, paddingTop: space.s, paddingHorizontal: space.l },
  heading: { marginTop: space.m },
});
