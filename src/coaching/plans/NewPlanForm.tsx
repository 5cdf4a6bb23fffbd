/*
 * Lets a coach enter the title, description and length of a new plan, and creates it through the
 * coaching store. The input lives in a form draft, where the duration stays text until it is read
 * as a number. Once the plan exists, the draft is finished and the plan goes to onCreated.
 */
import { StyleSheet, View } from 'react-native';

import { DraftNote, FormInput, readNumber, SectionCard, useForm, type NumberKind } from '@/shell/form';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';

import type { CoachingPlan } from '../planRecords';
import { useCoachingStore } from '../store';

const DEFAULT_WEEKS = 4;
/**
 * Shared by the input and by readNumber below, so that the field and the button go by the same
 * limits: whole weeks from 1 to 104.
 */
const WEEKS: NumberKind = { whole: true, min: 1, max: 104, unit: 'weeks' };
/** The duration is in weeks, as it was typed. */
const newPlan = { title: '', description: '', duration: String(DEFAULT_WEEKS) };

export interface NewPlanFormProps {
  onClose(): void;
  onCreated(plan: CoachingPlan): void;
}

export function NewPlanForm({ onClose, onCreated }: NewPlanFormProps) {
  const kept = useForm('newPlan', newPlan);
  const { form: draft, change } = kept;
  const createPlan = useCoachingStore((store) => store.createPlan);
  const { isBusy, run } = useWork({ alert: 'Error' });
  // Trimmed once for both the button and the request: a title of spaces alone becomes empty and
  // keeps the button disabled.
  const title = draft.title.trim();
  const weeks = readNumber(draft.duration, WEEKS);

  const handleCreate = () =>
    void run(async () => {
      // A text that yields no number falls back to 4 weeks; one with a problem doesn't get this
      // far, since the button is disabled then.
      const plan = await createPlan(title, draft.description.trim(), weeks.value ?? DEFAULT_WEEKS);
      // Comes after the await, so a failed request skips both this and onCreated, and the draft is
      // not finished.
      kept.finish();
      onCreated(plan);
    }, 'Could not create plan. Please try again.');

  return (
    <SectionCard title="NEW PLAN">
      <View style={styles.form}>
        <FormInput label="Plan name" value={draft.title} onChangeText={(text) => change({ title: text })} />
        <FormInput
          label="Description (optional)"
          multiline
          numberOfLines={2}
          value={draft.description}
          onChangeText={(description) => change({ description })}
        />
        <FormInput
          label="Duration (weeks)"
          number={WEEKS}
          value={draft.duration}
          onChangeText={(duration) => change({ duration })}
        />
        <View style={styles.buttons}>
          <View style={styles.note}>
            <DraftNote align="left" of={kept} />
          </View>
          <Button kind="text" label="Cancel" disabled={isBusy} onPress={onClose} />
          <Button
            label="Create & Build"
            busy={isBusy}
            disabled={title === '' || weeks.problem !== ''}
            onPress={handleCreate}
          />
        </View>
      </View>
    </SectionCard>
  );
}

const styles = StyleSheet.create({
  form: { gap: space.l },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s },
  note: { marginRight: 'auto' },
});
