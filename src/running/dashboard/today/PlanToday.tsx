/*
 * Puts together the part of the dashboard about today: the strip of the week, notes on the goal
 * and the phase, and the day's session or a rest day. It decides which pieces are shown and leaves
 * their content to the components and to todayTexts. Goal and week come in as props, and the date
 * is read from the phone on rendering.
 */
import { localToday } from '@/core/localDate';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';
import { FactRow } from '@/shell/widgets/rows/FactRow';

import type { RunPlanGoal, RunPlanWeek } from '../../plan';
import { Graduation } from './Graduation';
import { PaceInsightCard } from './PaceInsightCard';
import { raceOutlook } from './todayTexts';
import { RaceResultCard } from './RaceResultCard';
import { SessionCard } from './SessionCard';
import { WeekStrip } from './WeekStrip';

/** What the plan has to say today. */
export function PlanToday({ goal, week }: { goal: RunPlanGoal | null; week: RunPlanWeek }) {
  const today = localToday();
  // The days are compared as local date strings. No match means a rest day, which is what the card
  // near the end then says.
  const session = week.schedule.find(({ day }) => day === today);
  // Without a goal the outlook is null as well, so wherever an outlook is shown, goal.race_label
  // can be read.
  const outlook = goal && raceOutlook(goal, week);
  // Some notes exclude one another: a graduate sees the graduation instead of the week of the
  // programme, and a race result takes the place of the recovery note, even in the recovery phase.
  // An insight with the status 'on_point' offers no change and gets no card.
  return (
    <>
      <WeekStrip week={week} />
      {outlook && (
        <FactRow icon="flag-checkered">
          <AppText type="small" style={{ fontWeight: '500' }}>
            {goal.race_label}
          </AppText>
          {` · ${outlook}`}
        </FactRow>
      )}
      {week.graduated && <Graduation />}
      {!week.graduated && week.beginnerWeek !== null && (
        <FactRow icon="sprout">
          New to running · Week {week.beginnerWeek} of {week.beginnerTotalWeeks}
        </FactRow>
      )}
      {week.raceResult && <RaceResultCard result={week.raceResult} />}
      {week.phase === 'recovery' && !week.raceResult && (
        <FactRow icon="heart-pulse">
          Post-race recovery week — easy running only while your body absorbs the race.
        </FactRow>
      )}
      {session ? (
        <SessionCard session={session} />
      ) : (
        <Card title="TODAY">
          <AppText type="title">Rest day</AppText>
          <AppText color="soft">Recovery is training too. Next session is on the plan below.</AppText>
        </Card>
      )}
      {week.paceInsight && week.paceInsight.status !== 'on_point' && <PaceInsightCard insight={week.paceInsight} />}
    </>
  );
}
