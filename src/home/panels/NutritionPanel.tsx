import { localToday } from '@/core/localDate';
import { useNutritionStore } from '@/nutrition/store';
import { openSection } from '@/shell/navigation';
import { AppText } from '@/shell/widgets/AppText';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';

import { Card } from '@/shell/widgets/Card';
import type { NutritionToday } from '../summary';
import { PanelFigure } from './PanelFigure';

function openToday(): void {
  // The diary may still be on the day that somebody looked at last.
  useNutritionStore.getState().showDay(localToday());
  openSection('/(tabs)/nutrition');
}

export function NutritionPanel({ nutrition }: { nutrition: NutritionToday }) {
  const { todayCalories, goalCalories, todayProteinG, goalProteinG } = nutrition;
  const proteinGoal = goalProteinG ? ` / ${Math.round(goalProteinG)}g` : '';
  return (
    <Card icon="food-apple" title="NUTRITION TODAY" onPress={openToday}>
      <PanelFigure
        value={Math.round(todayCalories)}
        unit={goalCalories ? `/ ${Math.round(goalCalories)} kcal` : 'kcal'}
      />
      {!!goalCalories && <ProgressBar value={todayCalories / goalCalories} label="Calories" />}
      <AppText type="small" color="soft">{`Protein ${Math.round(todayProteinG)}g${proteinGoal}`}</AppText>
    </Card>
  );
}
