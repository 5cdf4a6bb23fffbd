import { decimal, kilograms, longDate } from '@/core/format';
import { openSection } from '@/shell/navigation';
import { AppText } from '@/shell/widgets/AppText';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';

import { Card } from '@/shell/widgets/Card';
import type { BodyWeight } from '../summary';
import { MiniLine } from './MiniLine';
import { PanelFigure } from './PanelFigure';

export function WeightPanel({ weight }: { weight: BodyWeight }) {
  const { trendWeightKg, weeklyChangeKg, entries } = weight;
  const isGain = weeklyChangeKg !== null && weeklyChangeKg > 0;
  return (
    <Card
      icon="scale-bathroom"
      title="BODYWEIGHT & GOAL"
      onPress={() => openSection('/(tabs)/progress', { segment: 'body' })}
    >
      <PanelFigure
        value={trendWeightKg?.toFixed(1) ?? null}
        unit="kg trend"
        note={weeklyChangeKg === null ? null : `${isGain ? '+' : ''}${weeklyChangeKg.toFixed(2)} kg/week`}
        noteColor={isGain ? 'warn' : 'good'}
      >
        <MiniLine values={entries} />
      </PanelFigure>
      <Goal {...weight} />
    </Card>
  );
}

function Goal({ startWeightKg, targetWeightKg, trendWeightKg, etaDate, onPace }: BodyWeight) {
  if (startWeightKg === null || targetWeightKg === null || trendWeightKg === null) return null;
  const way = startWeightKg - targetWeightKg;
  if (Math.abs(way) < 0.01) return null;
  const pace = onPace === null ? '' : `  ·  ${onPace ? 'on pace' : 'behind pace'}`;
  const arrival = etaDate ? `  ·  arriving ~${longDate(etaDate)}` : '';
  return (
    <>
      <ProgressBar value={(startWeightKg - trendWeightKg) / way} label="Way to your goal weight" />
      <AppText type="small" color="muted">
        {`${decimal(startWeightKg, 2)} → ${kilograms(targetWeightKg)}${arrival}${pace}`}
      </AppText>
    </>
  );
}
