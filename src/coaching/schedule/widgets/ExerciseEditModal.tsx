/*
 * Edits one exercise of a session in a sheet. The exercise is turned into text fields, useForm
 * holds what is typed as a draft under the session's and the exercise's id, and saving turns the
 * texts back into changes for the parent to store. Numbers are checked before anything is sent.
 */
import { StyleSheet, View } from 'react-native';

import { DraftNote, FieldProblem, LabelledField, numberProblem, PrimaryButton, useForm } from '@/shell/form';
import { numberInput } from '@/shell/form/typedNumber';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { SessionExercise, SessionExerciseChanges } from '../../sessionRecords';
import { changesTo } from '../changesTo';
import { exerciseChangesOf, exerciseFieldsOf, NUMBER_KINDS, type ExerciseFields } from './exerciseFields';

export interface ExerciseEditModalProps {
  sessionId: string;
  exercise: SessionExercise;
  onClose(): void;
  onSave(exerciseId: string, changes: SessionExerciseChanges): Promise<void>;
}

/** Mount it only while it is open. */
export function ExerciseEditModal({ sessionId, exercise, onClose, onSave }: ExerciseEditModalProps) {
  // An exercise's id may only be its number in the session.
  const kept = useForm('sessionExercise', exerciseFieldsOf(exercise), `${sessionId}/${exercise.id}`);
  const { form: fields, change } = kept;
  const { isBusy, run } = useWork({ alert: 'Error' });
  // Props that tie an input to one field by its name; the computed key means that typing reports a
  // change to that field alone.
  const field = (name: keyof ExerciseFields) => ({
    value: fields[name],
    onChangeText: (text: string) => change({ [name]: text }),
  });
  // The field's value and handler are spread last, so they win over anything of the same name from
  // numberInput.
  const number = (name: keyof typeof NUMBER_KINDS) => ({ ...numberInput(NUMBER_KINDS[name]), ...field(name) });
  const { sets, reps, seconds, rest, weight } = NUMBER_KINDS;
  // These four share one narrow row, so their problem is shown once beneath it. Weight has a line
  // of its own and is checked apart, in submit.
  const countProblem = numberProblem([
    ['Sets', fields.sets, sets],
    ['Reps', fields.reps, reps],
    ['Secs', fields.seconds, seconds],
    ['Rest', fields.rest, rest],
  ]);
  const submit = () => {
    // The fields say it themselves.
    if (countProblem || numberProblem([['Weight', fields.weight, weight]])) return;
    // The order matters: when onSave rejects, neither finish nor onClose is reached, so the sheet
    // stays open with the draft still in it. Finishing first would give up the typed text before
    // it is stored.
    void run(async () => {
      // Compares with the exercise as it was passed in: 45 seconds changed to 50 sends only
      // durationSec: 50.
      await onSave(exercise.id, changesTo(exercise, exerciseChangesOf(fields)));
      kept.finish();
      onClose();
    }, 'Could not save changes.');
  };

  return (
    <Sheet
      title={exercise.displayName}
      beside={<DraftNote of={kept} />}
      onClose={onClose}
      footer={<PrimaryButton label="Save Exercise" loading={isBusy} onPress={submit} />}
    >
      <View style={styles.form}>
        <LabelledField
          label="NAME OVERRIDE (optional)"
          placeholder={exercise.exerciseName || exercise.displayName}
          {...field('name')}
        />
        <View>
          <View style={styles.row}>
            <LabelledField label="SETS" {...number('sets')} />
            <LabelledField label="REPS" placeholder="—" {...number('reps')} />
            <LabelledField label="SECS" placeholder="—" {...number('seconds')} />
            <LabelledField label="REST (s)" {...number('rest')} />
          </View>
          <FieldProblem problem={countProblem} />
        </View>
        <LabelledField label="WEIGHT (kg, optional)" number={weight} {...field('weight')} />
        <LabelledField
          label="COACH NOTES"
          placeholder="e.g. Control the eccentric, pause at bottom"
          multiline
          {...field('notes')}
        />
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: space.l },
  row: { flexDirection: 'row', gap: space.s },
});
