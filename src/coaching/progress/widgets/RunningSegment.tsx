/*
 * Shows somebody's running: a row of records, charts of weekly distance and pace, the training
 * plan and, without any distance, an empty state. RunningSegment decides between the figures and a
 * placeholder, and Running leaves out each card that has nothing to show. The viewer's own segment
 * is told from a client's by the missing clientId.
 */
import { countOf, formatDuration, shortDate } from '@/core/format';
import { Card } from '@/shell/widgets/Card';
import { StatRow } from '@/nutrition/widgets/StatRow';
import { Unknown } from '@/shell/widgets/waiting/Unknown';
import { formatKm, formatPace } from '@/running/format';
import { InteractiveChart } from '@/shell/chart/InteractiveChart';
import { openSection } from '@/shell/navigation';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';

import type { RunningProgress } from '../../progressRecords';
import type { SegmentProps } from './SegmentProps';
import { SegmentScroll } from './SegmentScroll';

/**
 * Running data that is null has failed to load and offers a retry, while undefined is still on its
 * way. Both are falsy, so hasFailed has to compare with null exactly.
 */
export const RunningSegment = ({ progress: { running }, clientId, onRetry }: SegmentProps) => (
  <SegmentScroll>
    {running ? (
      <Running {...running} isOwn={clientId === undefined} />
    ) : (
      <Unknown what="Runs" heights={[60, 230, 230]} hasFailed={running === null} onRetry={onRetry} />
    )}
  </SegmentScroll>
);

/**
 * An estimate of 0 seconds counts as unknown, just like null.
 */
const timeOrDash = (seconds: number | null) => (seconds ? formatDuration(seconds) : '—');

/**
 * The volume chart needs one week, the pace line at least two, as a single point makes no line.
 * The empty state at the end tests every week for 0 km. That also holds for an empty list, so it
 * appears both when there are no weeks and when all of them are 0; in the second case the bar
 * chart stays above it.
 */
function Running({ streak, records, weeklyVolume, paceTrend, plan, isOwn }: RunningProgress & { isOwn: boolean }) {
  // A longest run of null shows a dash and loses its "km", so no unit stands beside a missing
  // number.
  const { longestKm, est5kS, est10kS } = records;
  return (
    <>
      <Card>
        <StatRow
          isSmall
          stats={[
            {
              value: String(streak.currentWeeks),
              unit: streak.currentWeeks === 1 ? 'week' : 'weeks',
              label: 'Active streak',
            },
            {
              value: longestKm === null ? '—' : String(longestKm),
              unit: longestKm === null ? '' : 'km',
              label: 'Longest run',
            },
            { value: timeOrDash(est5kS), label: 'Est. 5K' },
            { value: timeOrDash(est10kS), label: 'Est. 10K' },
          ]}
        />
      </Card>
      {weeklyVolume.length > 0 && (
        <Card title="WEEKLY VOLUME — tap to inspect">
          <InteractiveChart
            kind="bar"
            points={weeklyVolume.map((week) => ({ label: shortDate(week.weekStart), value: week.distanceKm }))}
            formatValue={(km) => formatKm(km, 1)}
          />
        </Card>
      )}
      {paceTrend.length > 1 && (
        <Card title="PACE TREND (BEST EFFORT / WEEK) — tap to inspect">
          <InteractiveChart
            kind="line"
            lowerIsBetter
            points={paceTrend.map((week) => ({ label: shortDate(week.weekStart), value: week.bestPaceSPerKm }))}
            formatValue={formatPace}
          />
        </Card>
      )}
      {plan && (
        <Card title="TRAINING PLAN">
          <AppText>{planText(plan)}</AppText>
        </Card>
      )}
      {weeklyVolume.every((week) => week.distanceKm === 0) && (
        <EmptyState
          compact
          icon="run"
          title="No runs logged yet."
          actions={isOwn ? [{ label: 'Go for a run', icon: 'run', onPress: () => openSection('/(tabs)/running') }] : []}
        />
      )}
    </>
  );
}

/**
 * Comparing with null keeps a real 0, so a plan just begun says "0% done". Parts that are null
 * turn into false and are filtered out before joining: without a race and at 50% the text has two
 * parts, the target and "50% done", with one dot between them.
 */
const planText = ({ weeksToRace, targetKm, completionPct }: NonNullable<RunningProgress['plan']>) =>
  [
    weeksToRace !== null && `${countOf(weeksToRace, 'week')} to race`,
    `target ${formatKm(targetKm, 1)} this week`,
    completionPct !== null && `${completionPct}% done`,
  ]
    .filter(Boolean)
    .join(' · ');
