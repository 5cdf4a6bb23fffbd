/*
 * Asks for the amounts of an exercise that was already picked and adds it to a day of the plan.
 * The draft belongs to the parent: each keystroke sends a new draft up through onChange and comes
 * back as a prop. Whether the exercise is an activity on this day decides which fields appear.
 * Adding checks the draft, converts it with exerciseOf and sends it through the coaching store.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { ErrorBox, FormInput } from '@/shell/form';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import type { PlanDay } from '../../planRecords';
import { useCoachingStore } from '../../store';
import { isActivity } from '../cardio';
import { DRAFT_KINDS, draftProblem, exerciseOf, type PlanExerciseDraft } from './drafts';

export interface ExerciseFormProps {
  planId: string;
  day: PlanDay;
  draft: PlanExerciseDraft;
  /** Stands before the buttons. */
  note: ReactNode;
  onChange(draft: PlanExerciseDraft): void;
  onClose(): void;
}

/** How much of the picked exercise the day wants. */
export function ExerciseForm({ planId, day, draft, note, onChange, onClose }: ExerciseFormProps) {
  const addPlanExercise = useCoachingStore((store) => store.addPlanExercise);
  const { isBusy, problem, run } = useWork();
  // Binds an input to the draft entry of that name. The exercise is excluded because it is an
  // object and not a text to type.
  const field = (name: Exclude<keyof PlanExerciseDraft, 'exercise'>) => ({
    value: draft[name],
    // The parent gets a complete draft with one entry replaced. Values typed in fields that aren't
    // shown at the moment are carried along too.
    onChangeText: (text: string) => onChange({ ...draft, [name]: text }),
  });
  // Adds the limits for the number to the binding. The pace and the notes are free text and use
  // field directly.
  const number = (name: keyof typeof DRAFT_KINDS) => ({ number: DRAFT_KINDS[name], ...field(name) });

  const handleAddExercise = async () => {
    // A draft with a problem ends here, before any request is made, and the form stays open.
    if (draftProblem(draft, day)) return;
    // Wrapped in a function so that run starts the request itself and can follow it for isBusy and
    // problem.
    const add = () => addPlanExercise(planId, day.id, draft.exercise, exerciseOf(draft, day));
    // Closes only after success. On failure the form stays with its entries, and the ErrorBox
    // shows the problem.
    if (await run(add, 'Could not add exercise.')) onClose();
  };

  return (
    <View style={styles.form}>
      <AppText type="head" role="heading" aria-level={3}>
        {draft.exercise.name}
      </AppText>
      {isActivity(draft.exercise, day) ? (
        <>
          <View style={styles.row}>
            <FormInput label="Duration (min)" {...number('durationMin')} />
            <FormInput label="Distance (km)" {...number('distanceKm')} />
          </View>
          <FormInput label="Target pace (e.g. 5:30/km easy)" {...field('paceNote')} />
        </>
      ) : (
        <>
          <View style={styles.row}>
            <FormInput label="Sets" {...number('sets')} />
            <FormInput label="Reps" {...number('reps')} />
          </View>
          <View style={styles.row}>
            <FormInput label="Weight (kg)" {...number('weightKg')} />
            <FormInput label="Rest (sec)" {...number('restSec')} />
          </View>
        </>
      )}
      <FormInput label="Notes (optional)" {...field('notes')} />
      <ErrorBox message={problem} />
      <View style={styles.buttons}>
        <View style={styles.note}>{note}</View>
        <Button kind="text" label="Cancel" disabled={isBusy} onPress={onClose} />
        <Button label="Add" busy={isBusy} onPress={() => void handleAddExercise()} />
      </View>
    </View>
  );
}

/**
 * The automatic right margin of the note takes up the free space, which keeps it at the left and
 * the buttons at the right.
 */
const styles = StyleSheet.create({
  form: { gap: space.l, paddingTop: space.s },
  row: { flexDirection: 'row', gap: space.m },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s },
  note: { marginRight: 'auto' },
});
