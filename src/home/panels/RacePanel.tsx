/*
 * Draws the countdown to a race as a card that opens the running tab when pressed. The days left
 * are the main figure, with the predicted and target times in the note under it. It keeps no
 * state: the values come in through `race`, and the parts below the figure drop out one by one
 * when the values they need are missing.
 */
import { formatDuration, longDate } from '@/core/format';
import { formatKm } from '@/running/format';
import { openSection } from '@/shell/navigation';
import { AppText } from '@/shell/widgets/AppText';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';
import { Tag } from '@/shell/widgets/signs/Tag';

import { Card } from '@/shell/widgets/Card';
import type { RaceAhead } from '../summary';
import { timeOrDash } from './format';
import { PanelFigure } from './PanelFigure';

/**
 * The caller decides `isJudged`; without it neither the tag nor the race day caption shows, even
 * when both times are known.
 */
interface RacePanelProps {
  race: RaceAhead;
  /** There are runs to judge the time by, and its distance is within reach. */
  isJudged: boolean;
}

export function RacePanel({ race, isJudged }: RacePanelProps) {
  // `completionPct` runs in percent, while the progress bar is given a fraction: 45 becomes 0.45.
  const { raceLabel, raceDate, daysToRace, predictedTimeS, targetTimeS, targetKm, completionPct } = race;
  // Equal times count as on track. A missing prediction gives false here, so the tag checks for
  // one itself before it may say BEHIND.
  const isOnTrack = predictedTimeS !== null && predictedTimeS <= targetTimeS;
  // Null and 0 both mean no target, and the note then ends after the prediction.
  const target = targetTimeS ? `  ·  target ${formatDuration(targetTimeS)}` : '';
  return (
    <Card
      icon="flag-checkered"
      title={`${raceLabel} · ${longDate(raceDate)}`}
      onPress={() => openSection('/(tabs)/running')}
    >
      <PanelFigure
        value={daysToRace}
        unit={daysToRace === 1 ? 'day to race' : 'days to race'}
        note={`Predicted ${timeOrDash(predictedTimeS)}${target}`}
      >
        {isJudged && !!targetTimeS && !!predictedTimeS && (
          <Tag label={isOnTrack ? 'ON TRACK' : 'BEHIND'} color={isOnTrack ? 'good' : 'warn'} />
        )}
      </PanelFigure>
      {isJudged && !!predictedTimeS && daysToRace >= 7 && (
        <AppText type="caption" color="muted">
          For race day, with the training until then
        </AppText>
      )}
      {targetKm !== null && completionPct !== null && (
        <>
          <ProgressBar value={completionPct / 100} label="This week's plan" />
          <AppText type="caption" color="muted">
            {`This week's plan: ${completionPct}% of ${formatKm(targetKm, 1)}`}
          </AppText>
        </>
      )}
    </Card>
  );
}
