/*
 * Opens a dialog to change the weight of a day already logged. The date is fixed and only the
 * number can be edited; useWeightField holds the text and does the logging, and the dialog closes
 * through its onLogged.
 */
import { decimal, shortDay } from '@/core/format';
import { FormInput } from '@/shell/form';
import { Button } from '@/shell/widgets/Button';
import { DialogCard } from '@/shell/widgets/layers/DialogCard';

import type { WeightProgress } from '../../progressRecords';
import { useWeightField } from './useWeightField';

interface CorrectWeightProps extends Pick<WeightProgress, 'entries'> {
  weighIn: WeightProgress['entries'][number];
  onClose(): void;
}

/** Puts right what was typed wrongly. */
export function CorrectWeight({ weighIn: { date, weightKg }, entries, onClose }: CorrectWeightProps) {
  // The stored weight as text with up to two decimals, from which the field starts.
  const opening = decimal(weightKg, 2);
  const { field, canLog, isChanged, log } = useWeightField({ entries, date, opening, onLogged: onClose });
  // Save needs both a weight that can be logged and a change, so opening the dialog and saving at
  // once isn't possible.
  return (
    <DialogCard title={`Weight on ${shortDay(date)}`} isChanged={isChanged} onClose={onClose}>
      <FormInput label="Weight (kg)" autoFocus selectTextOnFocus {...field} />
      <Button label="Save" size="large" stretch disabled={!canLog || !isChanged} onPress={log} />
    </DialogCard>
  );
}
