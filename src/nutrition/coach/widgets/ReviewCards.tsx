/*
 * Shows the week's statistics and, below them, when the target will be reached and what to do
 * about the pace.
 */
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';

import type { NutritionReview } from '../../coachRecords';
import { StatRow } from '../../widgets/StatRow';
import { outlookOf, reviewStats } from '../texts';

/** The last seven days, and where they lead. */
export function ReviewCards({ review, targetCalories }: { review: NutritionReview; targetCalories: number }) {
  // `arrival` is null without a projected date or a target weight, and `advice` is empty for
  // somebody who keeps the pace.
  const { arrival, advice } = outlookOf(review, targetCalories);
  // Without a logged day the statistics are left out, as they would read 0/7 and 0/0.
  return (
    <>
      {review.days_logged > 0 && (
        <Card title="LAST 7 DAYS">
          <StatRow stats={reviewStats(review)} />
        </Card>
      )}
      {(arrival ?? advice) && (
        <Card>
          {arrival && (
            <AppText color="soft">
              {`${arrival.text} `}
              <AppText type="bodyStrong">{arrival.day}</AppText>
            </AppText>
          )}
          {!!advice && <AppText color="soft">{advice}</AppText>}
        </Card>
      )}
    </>
  );
}
