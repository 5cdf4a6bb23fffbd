/*
 * Draws a card with two rows of figures, the calories and the last week's record, and below them
 * one line about the goal. Figures that are not known show as a dash. The goal line is put
 * together by goalText and left out when that returns an empty string.
 */
import { kilograms, shortDay } from '@/core/format';
import { Card } from '@/shell/widgets/Card';
import { StatRow, type StatProps } from '@/nutrition/widgets/StatRow';
import { AppText } from '@/shell/widgets/AppText';

import type { NutritionProgress } from '../../progressRecords';

/**
 * Only null becomes a dash, and it drops the unit with it; a 0 would read "0 kcal". That is why
 * the burn and the average are passed as "|| null": for them 0 means there is no figure. 2149.6
 * reads "2150".
 */
const figure = (label: string, value: number | null, unit: string): StatProps =>
  value === null ? { label, value: '—' } : { label, value: String(Math.round(value)), unit };

/** What somebody eats beside what the calorie coach wants them to. */
export function NutritionCoachCard({ nutrition }: { nutrition: NutritionProgress }) {
  const { calories, tdee, avgCalories, daysLogged, onTargetDays, proteinPct } = nutrition;
  const goal = goalText(nutrition);
  return (
    <Card title="NUTRITION COACH">
      <StatRow
        isSmall
        stats={[
          figure('Target', calories, 'kcal'),
          figure('Est. burn', tdee || null, 'kcal'),
          figure('7d avg eaten', avgCalories || null, 'kcal'),
        ]}
      />
      <StatRow
        isSmall
        stats={[
          { label: 'Days logged', value: `${daysLogged}/7` },
          { label: 'On target', value: `${onTargetDays}/7` },
          { label: 'Protein', value: proteinPct === null ? '—' : `${proteinPct}%` },
        ]}
      />
      {goal !== '' && (
        <AppText type="small" color="soft">
          {goal}
        </AppText>
      )}
    </Card>
  );
}

/** "goal: lose @ 0.5 kg/week · on pace for 70 kg by Mar 5" */
function goalText(nutrition: NutritionProgress): string {
  // Each later piece brings its own leading separator, so pieces that are missing can be dropped
  // and the rest joined with nothing between them.
  const { goalType, hasArrived, isOnPace, rateKgPerWeek, targetWeightKg, projectedDate } = nutrition;
  // Once the target is reached, rate and pace no longer matter and this line replaces them.
  if (hasArrived && targetWeightKg !== null) return `✓ Goal reached · ${kilograms(targetWeightKg)}`;
  const goal = goalType && `goal: ${goalType}`;
  // The sign is dropped because the goal type already names the direction: -0.5 reads as 0.5 a
  // week. A rate of 0 leaves the piece out.
  const rate = rateKgPerWeek !== 0 && ` @ ${kilograms(Math.abs(rateKgPerWeek))}/week`;
  const pace = isOnPace ? 'on pace for' : 'at this trend';
  const arrival =
    projectedDate && targetWeightKg !== null && ` · ${pace} ${kilograms(targetWeightKg)} by ${shortDay(projectedDate)}`;
  // Without a goal type the text would begin with the blank before "@", which trim removes.
  return [goal, rate, arrival].filter(Boolean).join('').trim();
}
