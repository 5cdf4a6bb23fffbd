import { shortDay } from '@/core/format';
import { AppText } from '@/shell/widgets/AppText';

import type { NutritionReview } from '../../coachRecords';
import { Card } from '@/shell/widgets/Card';
import { StatRow } from '../../widgets/StatRow';
import { reviewStats } from '../texts';

/** The last seven days, and where they lead. */
export const ReviewCards = ({ review }: { review: NutritionReview }) => (
  <>
    {review.days_logged > 0 && (
      <Card title="LAST 7 DAYS">
        <StatRow stats={reviewStats(review)} />
      </Card>
    )}
    <Forecast {...review} />
  </>
);

function Forecast({ projected_date: day, target_weight_kg: target, on_pace: isOnPace }: NutritionReview) {
  if (day && target) {
    return (
      <Card>
        <AppText color="soft">
          {`On this trend you reach ${target} kg around `}
          <AppText type="bodyStrong">{shortDay(day, undefined, 'long')}</AppText>
        </AppText>
      </Card>
    );
  }
  if (isOnPace !== false) return null;
  return (
    <Card>
      <AppText color="soft">
        Trend is off pace — keep logging and weighing in; the next check-in will adjust your targets.
      </AppText>
    </Card>
  );
}
