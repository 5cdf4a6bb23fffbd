/*
 * Shows the runner's totals, records and trends from the store's summary, with the shoes below.
 * The summary may still be missing, and then a placeholder with a retry takes its place, while the
 * shoes card stays in either case. Once it is there, Summary spreads it over the cards and adds
 * the plan week's completion, which comes from another part of the store. Taps on personal records
 * come back to openRun, which decides whether there is a page to go to.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { formatDuration, shortDate } from '@/core/format';
import { InteractiveChart } from '@/shell/chart/InteractiveChart';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';

import { formatKm, formatPace } from '../format';
import { hasRunDetail, type RunSummary } from '../records';
import { useRunningStore } from '../store';
import { usePlanWeek } from '../usePlanWeek';
import { Unknown } from '../widgets/Unknown';
import type { SegmentProps } from './SegmentProps';
import { SegmentScroll } from './SegmentScroll';
import { PersonalRecordsCard } from './stats/PersonalRecordsCard';
import { RecordCard } from './stats/RecordCard';
import { ShoesCard } from './stats/ShoesCard';
import { StreakCard } from './stats/StreakCard';
import { TypeSplitCard } from './stats/TypeSplitCard';

/** What months of running add up to. */
export function StatsSegment(props: SegmentProps) {
  // Selects the summary alone, so other changes in the store don't redraw the segment through this
  // line.
  const summary = useRunningStore((store) => store.summary);
  return (
    <SegmentScroll {...props}>
      {summary ? (
        <Summary {...summary} />
      ) : (
        <Unknown part="summary" heights={[88, 84, 240, 210]} onRetry={props.onRefresh} />
      )}
      <ShoesCard />
    </SegmentScroll>
  );
}

/**
 * Zero counts as unknown just like null, since no distance is run in 0 seconds. The longest run
 * differs: there only null gives a dash, and 0 reads "0 km".
 */
const timeOrDash = (seconds: number | null) => (seconds ? formatDuration(seconds) : '—');

function Summary({ streak, yearKm, records, personalRecords, weeklyVolume, paceTrend, typeSplit }: RunSummary) {
  const router = useRouter();
  // The week can be missing while the summary is there, and the streak card then gets null for the
  // completion.
  const { week } = usePlanWeek();
  // Three cases: a loaded run with detail opens, a loaded run without detail does nothing, and a
  // run that isn't loaded opens by its id alone. The runs are looked up at the tap, so the cards
  // need not redraw when the list changes.
  const openRun = (id: string) => {
    const run = useRunningStore.getState().runs.find((one) => one.id === id);
    // One from before the last year comes when it is opened.
    if (!run || hasRunDetail(run)) router.push({ pathname: '/running/run-detail', params: { id } });
  };
  // An empty weeklyVolume still draws the chart, with the hint below it. The labels come from the
  // start of each week.
  return (
    <>
      <StreakCard streak={streak} yearKm={yearKm} completionPct={week?.completionPct ?? null} />
      <View style={styles.records}>
        <RecordCard label="Longest" value={records.longestKm === null ? '—' : formatKm(records.longestKm)} />
        <RecordCard label="Est. 5K" value={timeOrDash(records.est5kS)} hint="estimated" />
        <RecordCard label="Est. 10K" value={timeOrDash(records.est10kS)} hint="estimated" />
      </View>
      <PersonalRecordsCard records={personalRecords} onOpenRun={openRun} />
      <Card title="WEEKLY VOLUME — tap to inspect">
        <InteractiveChart
          kind="bar"
          points={weeklyVolume.map(({ weekStart, distanceKm }) => ({ label: shortDate(weekStart), value: distanceKm }))}
          formatValue={(km) => formatKm(km, 1)}
        />
        {weeklyVolume.length === 0 && (
          <AppText type="small" color="muted">
            Log your first run, and your weeks show up here.
          </AppText>
        )}
      </Card>
      <PaceTrend trend={paceTrend} />
      <TypeSplitCard split={typeSplit} />
    </>
  );
}

/**
 * A line needs two points, so with none or one week the card explains what is missing. Paces are
 * seconds per kilometre, where 300 is better than 330, hence lowerIsBetter.
 */
const PaceTrend = ({ trend }: { trend: RunSummary['paceTrend'] }) =>
  trend.length < 2 ? (
    <Card title="PACE TREND">
      <AppText type="small" color="muted">
        Log quality runs (3 km+) across a few weeks to see your pace trend.
      </AppText>
    </Card>
  ) : (
    <Card title="PACE TREND (BEST EFFORT / WEEK) — tap to inspect">
      <InteractiveChart
        kind="line"
        lowerIsBetter
        points={trend.map(({ weekStart, bestPaceSPerKm }) => ({ label: shortDate(weekStart), value: bestPaceSPerKm }))}
        formatValue={formatPace}
      />
      <AppText type="small" color="muted">
        Lower is faster. Keep the easy days easy and the trend will bend.
      </AppText>
    </Card>
  );

const styles = StyleSheet.create({ records: { flexDirection: 'row', gap: space.s } });
