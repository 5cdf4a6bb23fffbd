/*
 * Shows the plan tab, choosing its cards by what is known so far. Until the plan is known a
 * placeholder stands in; after that either the week's card or the banner for starting a plan
 * appears, never both. The races and the outlook come from a second store, which is loaded only
 * when there is a goal.
 */
import { useCallback, useState } from 'react';

import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import type { StrengthDay } from '../plan';
import { RaceCalendarCard } from '../races/RaceCalendarCard';
import { useRacesStore } from '../races/store';
import { useRunningStore } from '../store';
import { usePlanWeek } from '../usePlanWeek';
import { Unknown } from '../widgets/Unknown';
import { OutlookCard } from './plan/OutlookCard';
import { PlanWeekCard } from './plan/PlanWeekCard';
import { StrengthDaySheet } from './plan/StrengthDaySheet';
import { StartPlanBanner } from './PlanBanner';
import type { SegmentProps } from './SegmentProps';
import { SegmentScroll } from './SegmentScroll';

/** This week in full, the races, and the weeks ahead. */
export function PlanSegment(props: SegmentProps) {
  const goal = useRunningStore((store) => store.goal);
  const { week, isKnown } = usePlanWeek();
  const outlook = useRacesStore((store) => store.outlook);
  const loadAhead = useRacesStore((store) => store.loadAhead);
  // The strength day whose sheet is open; null means closed. The week card sets it and the sheet's
  // `onClose` clears it.
  const [strength, setStrength] = useState<StrengthDay | null>(null);

  // The callback's identity decides when to load again. `week` isn't used inside it, but dropping
  // it from the list would leave the outlook as it was after the week changes.
  useLoadWhenShown(
    useCallback(() => {
      if (goal) void loadAhead();
      // What lies ahead follows from the week as well.
      // eslint-disable-next-line react-hooks/exhaustive-deps
    }, [goal, week, loadAhead]),
  );

  // `isKnown` keeps the start banner from flashing at runners whose plan is still loading. The
  // outlook needs at least two weeks: a single one adds no card.
  return (
    <SegmentScroll {...props}>
      {!isKnown && <Unknown part="plan" heights={[420, 160]} onRetry={props.onRefresh} />}
      {isKnown && goal && week && <PlanWeekCard goal={goal} week={week} onStrength={setStrength} />}
      {isKnown && !(goal && week) && <StartPlanBanner />}
      {goal && <RaceCalendarCard />}
      {goal && week && outlook && outlook.length > 1 && <OutlookCard weeks={outlook} />}
      {strength && <StrengthDaySheet strength={strength} onClose={() => setStrength(null)} />}
    </SegmentScroll>
  );
}
