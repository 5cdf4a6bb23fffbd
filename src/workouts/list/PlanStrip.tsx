import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useNavigation, useRouter } from 'expo-router';

import { countOf } from '@/core/format';
import type { CoachingPlan, PlanDay } from '@/coaching/planRecords';
import { useCoachingStore } from '@/coaching/store';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';

const SHOWN_EXERCISES = 3;

export interface PlanStripProps {
  planDetail: Pick<CoachingPlan, 'title' | 'days'>;
  /** The server has made a workout that the list doesn't know. */
  onLogged(workoutId: string): void;
}

/** The days of the plan that a coach wrote for the viewer; each can be made a workout, which then opens. */
export function PlanStrip({ planDetail: plan, onLogged }: PlanStripProps) {
  const router = useRouter();
  const navigation = useNavigation();
  const logPlanDay = useCoachingStore((store) => store.logPlanDay);
  const { isBusy, problem, run } = useWork();
  const [loggedId, setLoggedId] = useState<string | null>(null);

  const handleLogDay = ({ id }: PlanDay) => {
    if (!isBusy) setLoggedId(id);
    const log = async () => {
      const workoutId = await logPlanDay(id);
      onLogged(workoutId);
      // Who didn't wait for a slow answer stays where they went, and finds the workout in the list.
      if (navigation.isFocused()) router.push(`/workouts/${workoutId}/play`);
    };
    void run(log, 'Could not create workout. Please try again.');
  };

  // The trainer has yet to add the first day to the plan.
  if (plan.days.length === 0) return null;
  return (
    <View style={styles.strip}>
      <AppText type="over" color="muted" role="heading" numberOfLines={1} style={styles.heading}>
        Coached Plan · {plan.title}
      </AppText>
      {problem !== '' && (
        <AppText type="small" color="bad" role="alert" accessibilityLiveRegion="assertive" style={styles.heading}>
          {problem}
        </AppText>
      )}
      <ScrollView
        horizontal
        nestedScrollEnabled
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.days}
      >
        {plan.days.map((day) => (
          <DayCard
            key={day.id}
            day={day}
            isLogging={isBusy && day.id === loggedId}
            disabled={isBusy}
            onLog={handleLogDay}
          />
        ))}
      </ScrollView>
    </View>
  );
}

interface DayCardProps {
  day: PlanDay;
  isLogging: boolean;
  disabled: boolean;
  onLog(day: PlanDay): void;
}

function DayCard({ day, isLogging, disabled, onLog }: DayCardProps) {
  const { exercises } = day;
  const name = day.name || `W${day.weekNumber} D${day.dayNumber}`;
  const more = exercises.length - SHOWN_EXERCISES;
  return (
    <Card style={styles.day}>
      <AppText type="bodyStrong" numberOfLines={1}>
        {name}
      </AppText>
      <AppText type="caption" color="muted">
        {countOf(exercises.length, 'exercise')}
      </AppText>
      <View style={styles.exercises}>
        {exercises.slice(0, SHOWN_EXERCISES).map(({ id, exerciseDetail }) => (
          <AppText key={id} type="caption" color="soft" numberOfLines={1}>
            · {exerciseDetail.name || 'Exercise'}
          </AppText>
        ))}
        {more > 0 && (
          <AppText type="caption" color="muted">
            +{more} more
          </AppText>
        )}
      </View>
      <Button
        label="Log Workout"
        name={`Log Workout ${name}`}
        kind="tonal"
        size="small"
        stretch
        busy={isLogging}
        disabled={disabled}
        onPress={() => onLog(day)}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  strip: { gap: space.s, paddingTop: space.m, paddingBottom: space.s },
  heading: { paddingHorizontal: space.l },
  days: { gap: space.s, paddingHorizontal: space.l },
  day: { width: 180, padding: space.m, gap: 0 },
  exercises: { flexGrow: 1, paddingVertical: space.s },
});
