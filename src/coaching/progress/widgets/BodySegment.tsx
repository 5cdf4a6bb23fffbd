/*
 * Lays out the body segment: for the viewer a field to weigh in, for a client whatever that client
 * shares, and for both the trend, a chart and the list of weights. It loads nothing itself but
 * gets both weight and nutrition as progress, where undefined means on its way and null means
 * failed. Nutrition is used for more than its own card, since it also tells whether an empty list
 * of weights means none taken or none shared.
 */
import { StyleSheet, View } from 'react-native';

import { bodyWeight, signed } from '@/core/format';
import { useProfileStore } from '@/core/profile/store';
import { Card } from '@/shell/widgets/Card';
import { Unknown } from '@/shell/widgets/waiting/Unknown';
import { dayPoints } from '@/shell/chart/dayPoints';
import { InteractiveChart } from '@/shell/chart/InteractiveChart';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';

import type { WeightProgress } from '../../progressRecords';
import { NutritionCoachCard } from './NutritionCoachCard';
import { RefusedWeighIns } from './RefusedWeighIns';
import type { SegmentProps } from './SegmentProps';
import { SegmentScroll } from './SegmentScroll';
import { WeighIn } from './WeighIn';
import { WeighInList } from './WeighInList';

/** What somebody weighs, and what the calorie coach makes of it. */
export function BodySegment({ progress: { weight, nutrition }, clientId, onRetry }: SegmentProps) {
  // The viewer's own setting, so it decides only about their own card; a coach sees a client's
  // card without tracking anything.
  const isTracking = useProfileStore((profile) => profile.nutritionTracking);
  const isClient = clientId !== undefined;
  // The notice about sharing needs an explicit false, so it doesn't flash up while nutrition is
  // loading or after it has failed. The coach's card needs shared and coachingEnabled both to be
  // true. For the weights, null shows the placeholder as failed, with a retry, and undefined as
  // waiting.
  return (
    <SegmentScroll>
      {!isClient && <WeighIn entries={weight?.entries ?? []} />}
      {!isClient && <RefusedWeighIns />}
      {isClient && nutrition?.shared === false && (
        <Card title="NUTRITION">
          <AppText color="soft">
            This client hasn't shared their nutrition data. They can turn it on from Nutrition → Macro Goals.
          </AppText>
        </Card>
      )}
      {nutrition?.shared && nutrition.coachingEnabled && (isClient || isTracking) && (
        <NutritionCoachCard nutrition={nutrition} />
      )}
      {weight ? (
        <Weight {...weight} isClient={isClient} isShared={!isClient || nutrition?.shared !== false} />
      ) : (
        <Unknown what="Weigh-ins" heights={[88, 230, 230]} hasFailed={weight === null} onRetry={onRetry} />
      )}
    </SegmentScroll>
  );
}

interface WeightProps extends WeightProgress {
  isClient: boolean;
  /**
   * True for the viewer, and for a client unless nutrition has said otherwise. It matters only
   * when there are no entries.
   */
  isShared: boolean;
}

function Weight({ entries, trendWeightKg, weeklyChangeKg, isClient, isShared }: WeightProps) {
  // Entries that did arrive are shown whatever isShared says.
  if (entries.length === 0) return isShared ? <NoWeighIns isClient={isClient} /> : <Unshared />;
  // The trend may be null although there are entries, and then a dash takes its place. The weekly
  // change is left out when null; a gain is coloured as a warning, while a loss and exactly 0
  // count as good, in line with lowerIsBetter in the chart.
  return (
    <>
      <Card title="BODYWEIGHT TREND">
        <View style={styles.trend}>
          <AppText type="figureM" color={trendWeightKg === null ? 'muted' : 'text'}>
            {trendWeightKg === null ? '—' : bodyWeight(trendWeightKg)}
          </AppText>
          {weeklyChangeKg !== null && (
            <AppText type="small" color={weeklyChangeKg > 0 ? 'warn' : 'good'}>
              {`${signed(weeklyChangeKg, 2)} kg/week`}
            </AppText>
          )}
        </View>
      </Card>
      <Card title="WEIGHT — tap to inspect">
        <InteractiveChart
          kind="line"
          height={140}
          lowerIsBetter
          points={dayPoints(entries.map(({ date, weightKg }) => ({ date, value: weightKg })))}
          formatValue={bodyWeight}
        />
      </Card>
      <WeighInList entries={entries} isOwn={!isClient} />
    </>
  );
}

/**
 * The viewer is pointed to the field above, which a coach doesn't have; the coach is told where
 * the client logs instead.
 */
const NoWeighIns = ({ isClient }: { isClient: boolean }) => (
  <EmptyState
    icon="scale-bathroom"
    title="No weigh-ins yet"
    message={
      isClient
        ? 'Your client logs their weight here, in the Body part of their own progress.'
        : "Log today's weight above, and every day from then on, to see the trend."
    }
  />
);

const Unshared = () => (
  <EmptyState
    compact
    isLocked
    icon="lock-outline"
    title="Weigh-ins aren't shared"
    message="Your client decides whether you see what they weigh."
  />
);

const styles = StyleSheet.create({
  trend: { flexDirection: 'row', alignItems: 'baseline', gap: space.s },
});
