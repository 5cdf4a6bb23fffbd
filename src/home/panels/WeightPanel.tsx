/*
 * Shows the weight trend with its weekly change and a small line of the entries, and below that
 * the way to the goal weight. Pressing the card opens the body segment of the progress tab. `Goal`
 * gets the same `weight` and decides for itself whether there is a way to show.
 */
import { signed, withDecimals } from '@/core/format';
import { openSection } from '@/shell/navigation';
import { AppText } from '@/shell/widgets/AppText';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';

import { Card } from '@/shell/widgets/Card';
import type { BodyWeight } from '../summary';
import { MiniLine } from './MiniLine';
import { PanelFigure } from './PanelFigure';
import { wayToGoal } from './weightTexts';

export function WeightPanel({ weight }: { weight: BodyWeight }) {
  const { trendWeightKg, weeklyChangeKg, entries } = weight;
  // Exactly 0 counts as no gain and gets the good colour. Null does too, but then there is no note
  // to colour.
  const isGain = weeklyChangeKg !== null && weeklyChangeKg > 0;
  return (
    <Card
      icon="scale-bathroom"
      title="BODYWEIGHT & GOAL"
      onPress={() => openSection('/(tabs)/progress', { segment: 'body' })}
    >
      <PanelFigure
        value={trendWeightKg === null ? null : withDecimals(trendWeightKg, 1)}
        unit="kg trend"
        note={weeklyChangeKg === null ? null : `${signed(weeklyChangeKg, 2)} kg/week`}
        noteColor={isGain ? 'warn' : 'good'}
      >
        <MiniLine values={entries} />
      </PanelFigure>
      <Goal weight={weight} />
    </Card>
  );
}

/**
 * Renders nothing when `wayToGoal` returns null, which it does when the start, target or trend
 * weight is missing or when start and target practically coincide.
 */
function Goal({ weight }: { weight: BodyWeight }) {
  // `done` is already a fraction and goes to the bar undivided: from 80 to 70 kg with a trend of
  // 77, it is 3 / 10 = 0.3.
  const way = wayToGoal(weight);
  return (
    way && (
      <>
        <ProgressBar value={way.done} label="Way to your goal weight" />
        <AppText type="small" color="muted">
          {way.text}
        </AppText>
      </>
    )
  );
}
