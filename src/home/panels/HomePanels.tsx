import { Fragment, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useProfileStore } from '@/core/profile/store';
import type { RunPlanGoal, RunPlanWeek } from '@/running/plan';
import { openSection } from '@/shell/navigation';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { LeagueCard } from '@/social/community/leagues/widgets/LeagueCard';

import { ReadinessHero } from '@/health/readiness/widgets/ReadinessHero';
import { sportsOf } from '@/health/sportsOf';
import { WeatherCard } from '@/health/weather/WeatherCard';
import { optionOf, panelsFor, type HomePanelKey } from '../preferences/panels';
import { useHomePrefsStore } from '../preferences/store';
import type { HomeSummary } from '../summary';
import { ConsistencyPanel } from './ConsistencyPanel';
import { LiftingPanel } from './LiftingPanel';
import { NutritionPanel } from './NutritionPanel';
import { PredictionsPanel } from './PredictionsPanel';
import { RacePanel } from './RacePanel';
import { RunningPanel } from './RunningPanel';
import { StepsPanel } from './StepsPanel';
import { WeeklyReviewCard } from './WeeklyReviewCard';
import { WeightPanel } from './WeightPanel';

interface Day extends HomeSummary {
  sports: readonly string[];
  goal: RunPlanGoal | null;
  planWeek: RunPlanWeek | null;
}

/** Nothing where the day has nothing to tell. */
const draw: Record<HomePanelKey, (day: Day) => ReactNode> = {
  readiness: ({ readiness, sports }) => <ReadinessHero block={readiness} sports={sports} />,
  weekReview: ({ planWeek, goal }) => planWeek?.weeklyReview && <WeeklyReviewCard planWeek={planWeek} goal={goal} />,
  race: ({ running, planWeek }) =>
    running?.race && (
      <RacePanel
        race={{ ...running.race, ...weekOf(planWeek) }}
        isJudged={!!running.est5kS && !planWeek?.distanceNote}
      />
    ),
  league: () => <LeagueCard />,
  running: ({ running }) => running && <RunningPanel running={running} />,
  weather: () => <WeatherCard />,
  nutrition: ({ nutrition }) => nutrition && <NutritionPanel nutrition={nutrition} />,
  consistency: ({ nutrition, heatmap }) => nutrition && <ConsistencyPanel streak={nutrition.streak} days={heatmap} />,
  weight: ({ weight }) => weight && <WeightPanel weight={weight} />,
  lifting: ({ lifting }) => lifting && <LiftingPanel {...lifting} />,
  predictions: ({ running }) => !!running?.est5kS && <PredictionsPanel {...running} />,
  steps: () => <StepsPanel />,
};

/** As Running itself says it. */
const weekOf = (week: RunPlanWeek | null) => week && { targetKm: week.targetKm, completionPct: week.completionPct };

const toRunning = () => openSection('/(tabs)/running');
const toNutrition = () => openSection('/(tabs)/nutrition');

/** Where somebody gives a panel its first data. */
const setUp: Partial<Record<HomePanelKey, () => void>> = {
  weekReview: toRunning,
  race: toRunning,
  running: toRunning,
  predictions: toRunning,
  lifting: () => openSection('/(tabs)/workouts'),
  nutrition: toNutrition,
  consistency: toNutrition,
  weight: () => openSection('/(tabs)/progress', { segment: 'body' }),
};

interface HomePanelsProps {
  summary: HomeSummary;
  goal: RunPlanGoal | null;
  planWeek: RunPlanWeek | null;
}

/** The panels that somebody has chosen, in their order, and below them what still waits for data. */
export function HomePanels({ summary, ...plan }: HomePanelsProps) {
  const { order, hidden } = useHomePrefsStore();
  const nutritionTracking = useProfileStore((store) => store.nutritionTracking);
  const sports = sportsOf(useProfileStore((store) => store.primarySport));

  const panels = panelsFor(order, nutritionTracking)
    .filter((key) => !hidden.includes(key))
    .map((key) => ({ key, panel: draw[key]({ ...summary, ...plan, sports }) }));
  const waiting = panels.filter(({ key, panel }) => !panel && setUp[key]);
  return (
    <>
      {panels.map(({ key, panel }) => (
        <Fragment key={key}>{panel}</Fragment>
      ))}
      {waiting.length > 0 && (
        <View style={styles.setUp}>
          <AppText type="over" color="muted" role="heading" aria-level={2}>
            SET UP MORE
          </AppText>
          <View style={styles.chips}>
            {waiting.map(({ key }) => (
              <Button key={key} {...chipOf(key)} kind="line" size="small" onPress={setUp[key]!} />
            ))}
          </View>
        </View>
      )}
      <AppText type="caption" color="muted" align="center" style={styles.hint}>
        Tap any card for the full breakdown · ✎ to customize
      </AppText>
    </>
  );
}

const chipOf = (key: HomePanelKey) => {
  const { icon, label } = optionOf(key);
  return { icon, label };
};

const styles = StyleSheet.create({
  setUp: { gap: space.m, marginTop: space.m },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  hint: { marginTop: space.l },
});
