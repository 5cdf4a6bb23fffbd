/*
 * Draws the card for an upcoming race: the days left, a tag that compares prediction and target,
 * and the progress of this week's plan. Everything comes from the one race object, and a part
 * whose values are missing is left out. A press on the card opens the running section.
 */
import { formatDuration, longDate } from '@/core/format';
import { openSection } from '@/shell/navigation';
import { AppText } from '@/shell/widgets/AppText';
import { ProgressBar } from '@/shell/widgets/ProgressBar';
import { Tag } from '@/shell/widgets/Tag';

import { Card } from '@/shell/widgets/Card';
import type { RaceAhead } from '../summary';
import { timeOrDash } from './format';
import { PanelFigure } from './PanelFigure';

export function RacePanel({ race }: { race: RaceAhead }) {
  const { raceLabel, raceDate, daysToRace, predictedTimeS, targetTimeS, targetKm, completionPct } = race;
  // A prediction equal to the target is on track: 3000 s against 3000 s gives true, 3001 s gives
  // false. Without a prediction this is false too, but then no tag is drawn, so BEHIND isn't shown
  // for want of data.
  const isOnTrack = predictedTimeS !== null && predictedTimeS <= targetTimeS;
  const target = targetTimeS ? `  ·  target ${formatDuration(targetTimeS)}` : '';
  // The double negation turns a 0 into false; React would otherwise draw the bare 0 as a child.
  return (
    <Card
      icon="flag-checkered"
      title={`${raceLabel} · ${longDate(raceDate)}`}
      onPress={() => openSection('/(tabs)/running')}
    >
      <PanelFigure value={daysToRace} unit="days to race" note={`Predicted ${timeOrDash(predictedTimeS)}${target}`}>
        {!!targetTimeS && !!predictedTimeS && (
          <Tag label={isOnTrack ? 'ON TRACK' : 'BEHIND'} color={isOnTrack ? 'good' : 'warn'} />
        )}
      </PanelFigure>
      {targetKm !== null && completionPct !== null && (
        <>
          <ProgressBar value={completionPct / 100} label="This week's plan" />
          <AppText type="small" color="muted">
            {`This week's plan: ${completionPct}% of ${targetKm} km`}
          </AppText>
        </>
      )}
    </Card>
  );
}
