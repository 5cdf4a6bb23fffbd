import { StyleSheet, View } from 'react-native';

import { FormInput, readNumber, SectionCard, type NumberKind } from '@/shell/form';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';

import type { CoachingPlan } from '../planRecords';
import { useCoachingStore } from '../store';

export interface PlanDraft {
  title: string;
  description: string;
  /** In weeks, as it was typed. */
  duration: string;
}

const DEFAULT_WEEKS = 4;
const WEEKS: NumberKind = { whole: true, min: 1, max: 104, unit: 'weeks' };
export const newPlanDraft: PlanDraft = { title: '', description: '', duration: String(DEFAULT_WEEKS) };

export interface NewPlanFormProps {
  draft: PlanDraft;
  onChange(draft: PlanDraft): void;
  onClose(): void;
  onCreated(plan: CoachingPlan): void;
}

export function NewPlanForm({ draft, onChange, onClose, onCreated }: NewPlanFormProps) {
  const createPlan = useCoachingStore((store) => store.createPlan);
  const { isBusy, run } = useWork({ alert: 'Error' });
  const title = draft.title.trim();
  const weeks = readNumber(draft.duration, WEEKS);

  const handleCreate = () =>
    void run(async () => {
      onCreated(await createPlan(title, draft.description.trim(), weeks.value ?? DEFAULT_WEEKS));
    }, 'Could not create plan. Please try again.');

  return (
    <SectionCard title="NEW PLAN">
      <View style={styles.form}>
        <FormInput label="Plan name" value={draft.title} onChangeText={(text) => onChange({ ...draft, title: text })} />
        <FormInput
          label="Description (optional)"
          multiline
          numberOfLines={2}
          value={draft.description}
          onChangeText={(description) => onChange({ ...draft, description })}
        />
        <FormInput
          label="Duration (weeks)"
          number={WEEKS}
          value={draft.duration}
          onChangeText={(duration) => onChange({ ...draft, duration })}
        />
        <View style={styles.buttons}>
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
});
