/*
 * Collects the type, week, day, name and notes of a new training day and adds it to the plan.
 * Input is kept in a form draft that is tied to the plan's id; dayOf turns it into what the store
 * sends. CountInput lets a number be half typed while the draft keeps holding a number. The draft
 * is finished and the form closed only after the day was added.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { reasonOf } from '@/core/api/apiError';
import {
  Chip,
  ChipRow,
  DraftNote,
  ErrorBox,
  FormInput,
  readNumber,
  SectionCard,
  useForm,
  type NumberKind,
} from '@/shell/form';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';

import { useCoachingStore } from '../../store';
import { dayOf, newDayDraft } from './drafts';

export interface NewDayFormProps {
  planId: string;
  onClose(): void;
}

export function NewDayForm({ planId, onClose }: NewDayFormProps) {
  // The plan's id goes in as well, besides the name and the function for a new draft.
  const kept = useForm('planDay', newDayDraft, planId);
  const { form: draft, change } = kept;
  const addPlanDay = useCoachingStore((store) => store.addPlanDay);
  const { isBusy, problem, run } = useWork();

  // Turns a failure into words for the coach. A message that contains "unique", in any case, is
  // taken to mean that the day exists: with week 2 and day 3 it reads "Week 2, Day 3 already
  // exists in this plan." Other messages are shown as they are.
  const wordsFor = (failure: unknown) => {
    const message = reasonOf(failure, 'Could not create day.');
    const isTaken = /unique/i.test(message);
    return isTaken ? `Week ${draft.week}, Day ${draft.day} already exists in this plan.` : message;
  };
  const handleCreateDay = async () => {
    // The wording is passed as a function, as it depends on the failure. When run reports no
    // success, the draft and the form stay, so that the coach can change the numbers and try
    // again.
    if (!(await run(() => addPlanDay(planId, dayOf(draft)), wordsFor))) return;
    kept.finish();
    onClose();
  };

  return (
    <SectionCard title="NEW TRAINING DAY">
      <View style={styles.form}>
        <ChipRow>
          <Chip
            label="Strength"
            icon="dumbbell"
            selected={draft.type === 'strength'}
            onPress={() => change({ type: 'strength' })}
          />
          <Chip
            label="Cardio / Run"
            icon="run"
            selected={draft.type === 'cardio'}
            onPress={() => change({ type: 'cardio' })}
          />
        </ChipRow>
        <View style={styles.row}>
          <CountInput label="Week" value={draft.week} onChange={(week) => change({ week })} />
          <CountInput label="Day" value={draft.day} onChange={(day) => change({ day })} />
        </View>
        <FormInput
          label={draft.type === 'cardio' ? 'Day name (e.g. Easy Run, Intervals)' : 'Day name (e.g. Push Day, Leg Day)'}
          value={draft.name}
          onChangeText={(name) => change({ name })}
        />
        <FormInput
          label="Coach notes for this day (optional)"
          multiline
          numberOfLines={2}
          value={draft.notes}
          onChangeText={(notes) => change({ notes })}
        />
        <ErrorBox message={problem} />
        <View style={styles.buttons}>
          <View style={styles.note}>
            <DraftNote align="left" of={kept} />
          </View>
          <Button kind="text" label="Cancel" disabled={isBusy} onPress={onClose} />
          <Button label="Add Day" busy={isBusy} onPress={() => void handleCreateDay()} />
        </View>
      </View>
    </SectionCard>
  );
}

/**
 * The value is the last number that could be read, which is not always the text in the field.
 */
interface CountInputProps {
  label: string;
  value: number;
  onChange(value: number): void;
}

/**
 * Used for the week as well as the day: whole numbers from 1 to 366.
 */
const COUNT: NumberKind = { whole: true, min: 1, max: 366 };

/** What is no count leaves the one before, and shows that once somebody leaves the field. */
function CountInput({ label, value, onChange }: CountInputProps) {
  // Null means that nobody is typing, and the field then shows the value. An empty text is
  // different: it stays visible as an empty field, since ?? replaces null but not ''.
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <FormInput
      label={label}
      number={COUNT}
      value={typed ?? String(value)}
      onChangeText={(text) => {
        // The raw text is kept beside the number. Without it, clearing a field that holds 3 would
        // bring the 3 back at once, and nobody could type a new number from the start.
        setTyped(text);
        // A text without a readable number reports the present value again. If 3 is held and the
        // field is emptied, the draft stays at 3; leaving the field resets typed to null and shows
        // 3.
        onChange(readNumber(text, COUNT).value ?? value);
      }}
      onBlur={() => setTyped(null)}
    />
  );
}

const styles = StyleSheet.create({
  form: { gap: space.l },
  row: { flexDirection: 'row', gap: space.m },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s },
  note: { marginRight: 'auto' },
});
