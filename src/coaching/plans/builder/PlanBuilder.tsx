/*
 * Shows one plan's training days and lets the coach add to them, with at most one day open at a
 * time. An open day has beneath it either a button that leads to the picker or, once an exercise
 * is picked, the form for it. The picked exercise becomes a draft in the useForm state, and
 * whether that draft is null decides which of the two shows. The days themselves are read from the
 * plan prop, so whatever loadPlanDays brings can show here only through that prop. Two refs, to
 * the scroller and to all that it scrolls, let Revealed bring the form into view.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useFocusEffect } from 'expo-router';

import { countOf } from '@/core/format';
import { subscribeBackKey } from '@/native/backKey';
import { closeOnStepBack } from '@/shell/root/historyGuard';
import { DraftNote, FormScroller, useForm } from '@/shell/form';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import type { CoachingPlan, PlanDay } from '../../planRecords';
import { useCoachingStore } from '../../store';
import { ExercisePicker } from '../../widgets/ExercisePicker';
import { BuilderDay } from './BuilderDay';
import { isCardioDay } from '../cardio';
import { newExerciseDraft, type PlanExerciseDraft } from './drafts';
import { ExerciseForm } from './ExerciseForm';
import { NewDayForm } from './NewDayForm';
import { Revealed } from './Revealed';

export interface PlanBuilderProps {
  /**
   * Its id also goes to useForm along with the draft, and its days are drawn in the order they
   * have here.
   */
  plan: CoachingPlan;
  /** Stays the same. */
  onBack(): void;
}

/** Fills a plan with training days, and these with exercises. */
export function PlanBuilder({ plan, onBack }: PlanBuilderProps) {
  const { id: planId, title, description, durationWeeks, coachUsername, days } = plan;
  const loadPlanDays = useCoachingStore((store) => store.loadPlanDays);
  // While true, the form for a new day takes the place of the add button, and the empty state
  // stays hidden even if the plan has no days.
  const [isAddingDay, setIsAddingDay] = useState(false);
  // One id and not a flag per day, so opening a day closes the one before it; pressing the open
  // day sets this back to null.
  const [openDayId, setOpenDayId] = useState<string | null>(null);
  const [isPicking, setIsPicking] = useState(false);
  // A null exercise means that nothing is being added. The draft holds no day, only the exercise
  // and what was typed about it.
  const kept = useForm<{ exercise: PlanExerciseDraft | null }>('planExercise', { exercise: null }, planId);
  const { exercise: exerciseDraft } = kept.form;
  const bottomSpace = useBottomSpace();
  const scroller = useRef<ScrollView>(null);
  // Wraps everything inside the scroller, so a position measured against it is a scroll offset,
  // whatever the page is scrolled to at the moment.
  const page = useRef<View>(null);

  // What the list of plans knows is there at once; the days may have changed since on another device.
  useEffect(() => void loadPlanDays(planId).catch(() => {}), [loadPlanDays, planId]);
  // It lies in the place of the list of plans: going back leads there, and not out of both.
  useFocusEffect(
    useCallback(() => {
      // Both are held only while the screen has focus. A new onBack would end them and subscribe
      // again, which is why the prop has to stay the same between renders.
      const stops = [
        closeOnStepBack(onBack),
        subscribeBackKey(() => {
          onBack();
          return true;
        }),
      ];
      return () => stops.forEach((stop) => stop());
    }, [onBack]),
  );

  // Called for the open day alone. As the draft knows no day, it moves along: begun under one day,
  // it shows under the next one opened, and the form then gets that day, which may turn sets into
  // a duration. The exercise id as the key mounts Revealed afresh for another exercise, so that it
  // scrolls again.
  const belowExercises = (day: PlanDay) =>
    exerciseDraft ? (
      <Revealed key={exerciseDraft.exercise.id} scroller={scroller} page={page}>
        <ExerciseForm
          planId={planId}
          day={day}
          draft={exerciseDraft}
          note={<DraftNote align="left" of={kept} />}
          onChange={(exercise) => kept.change({ exercise })}
          onClose={() => kept.letGo()}
        />
      </Revealed>
    ) : (
      <Button
        kind="tonal"
        icon="plus"
        label={`Add ${isCardioDay(day) ? 'Activity' : 'Exercise'}`}
        onPress={() => setIsPicking(true)}
      />
    );

  return (
    <View style={styles.screen}>
      <ScreenHeader title={title} onBack={onBack} backLabel="Plans" />
      <FormScroller ref={scroller} contentContainerStyle={{ paddingBottom: bottomSpace }}>
        <View ref={page} style={styles.content}>
          <View style={styles.about}>
            <AppText type="small" color="muted">
              {countOf(durationWeeks, 'week')} · by @{coachUsername}
            </AppText>
            {description !== '' && <AppText color="soft">{description}</AppText>}
          </View>
          {isAddingDay ? (
            <NewDayForm planId={planId} onClose={() => setIsAddingDay(false)} />
          ) : (
            <View style={styles.add}>
              <Button size="large" stretch icon="plus" label="Add Training Day" onPress={() => setIsAddingDay(true)} />
            </View>
          )}
          {days.length === 0 && !isAddingDay && (
            <EmptyState icon="calendar-plus" title="No training days yet" message="Add your first training day above" />
          )}
          {days.map((day) => (
            <BuilderDay
              key={day.id}
              day={day}
              isOpen={day.id === openDayId}
              onToggle={() => setOpenDayId(day.id === openDayId ? null : day.id)}
            >
              {day.id === openDayId && belowExercises(day)}
            </BuilderDay>
          ))}
        </View>
      </FormScroller>
      <ExercisePicker
        visible={isPicking}
        onClose={() => setIsPicking(false)}
        onSelect={(exercise) => {
          setIsPicking(false);
          // From here on the draft is no longer null, so the form replaces the button under the
          // open day.
          kept.change({ exercise: newExerciseDraft(exercise) });
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.s, paddingHorizontal: space.l, paddingTop: space.s },
  about: { gap: space.xs, marginBottom: space.s },
  add: { marginBottom: space.s },
});
