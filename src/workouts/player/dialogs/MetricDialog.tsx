/*
 * Edits a single number of an entry in a dialog, with its title, help, unit and limits looked up
 * by field in `metricRules`. The text is filtered while it is typed, but judged only on Apply or
 * on submit from the keyboard. `readMetric` then gives either a value, which `saveMetric` stores
 * before the dialog closes, or a problem that is shown while the dialog stays open.
 */
import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';

import { useTypeStyles } from '@/shell/fonts/typeface';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Checkbox } from '@/shell/widgets/fields/Checkbox';
import { ErrorBox } from '@/shell/form/ErrorBox';
import { numberInput } from '@/shell/form/typedNumber';
import { DialogCard } from '@/shell/widgets/layers/DialogCard';

import { SaveButtons } from '../../widgets/SaveButtons';
import { onlyNumber } from '../panel/metrics';
import type { MetricField } from '../records';
import { usePlayer, usePlayerStore } from '../state';
import { metricRules, readMetric, saveMetric, shownMetric } from './metricEdit';

interface MetricDialogProps {
  /** The entry's. */
  entryKey: string;
  field: MetricField;
  onClose(): void;
}

/** Changes one value for all of today's sets. */
export function MetricDialog({ entryKey, field, onClose }: MetricDialogProps) {
  const { title, help, unit, hasFractions, hasDefault } = metricRules[field];
  const player = usePlayerStore();
  const canEdit = usePlayer((state) => state.canEdit);
  const typeStyles = useTypeStyles();
  // Taken once, when the dialog opens. It fills the field and is what the text is compared with to
  // tell whether anything was changed, so an update of the entry meanwhile replaces neither.
  const [shown] = useState(() => shownMetric(player, entryKey, field));
  const [text, setText] = useState(shown);
  // Starts off, and the checkbox is drawn only for fields that have a default and for a viewer who
  // may edit. In the other cases `saveMetric` gets false.
  const [isDefault, setIsDefault] = useState(false);
  const [problem, setProblem] = useState<string | null>(null);

  // Filters before storing, so the field doesn't show what `onlyNumber` removes. The old problem
  // goes at the first keystroke, because it was about the previous text.
  const type = (typed: string) => {
    setText(onlyNumber(typed));
    setProblem(null);
  };
  // The check is for null and not for a falsy value, so a 0 that the rules of a field accept would
  // still be saved. For the sets, "0" gives no value but "Enter a value from 1 to 100.", and
  // nothing is stored.
  const apply = () => {
    const { value, problem: mistake } = readMetric(field, text);
    if (value === null) return setProblem(mistake);
    saveMetric(player, entryKey, field, value, isDefault);
    onClose();
  };

  return (
    <DialogCard title={title} isChanged={text !== shown} onClose={onClose}>
      <View style={[styles.field, Boolean(problem) && styles.wrong]}>
        <TextInput
          autoFocus
          selectTextOnFocus
          value={text}
          onChangeText={type}
          onSubmitEditing={apply}
          submitBehavior="submit"
          aria-label={unit ? `${title}, ${unit}` : title}
          {...numberInput({ whole: !hasFractions })}
          returnKeyType="done"
          cursorColor={color.accent}
          selectionColor={color.accentLine}
          style={[typeStyles.figureL, styles.input]}
        />
        {unit && (
          <AppText type="caption" color="muted" style={styles.unit}>
            {unit}
          </AppText>
        )}
      </View>
      {problem && <ErrorBox message={problem} />}
      <AppText type="small" color="soft">
        {help}
      </AppText>
      {hasDefault && canEdit && (
        <Checkbox label="Use as the future workout default" checked={isDefault} onChange={setIsDefault}>
          <AppText>Use as the future workout default</AppText>
          <AppText type="caption" color="muted">
            Off keeps this change in today’s session only.
          </AppText>
        </Checkbox>
      )}
      <SaveButtons label="Apply" onCancel={onClose} onSave={apply} />
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  field: {
    alignItems: 'center',
    paddingVertical: space.s,
    borderWidth: 2,
    borderColor: color.accent,
    borderRadius: radius.inner,
    backgroundColor: color.card,
  },
  wrong: { borderColor: color.bad },
  input: {
    width: '100%',
    minHeight: 56,
    paddingVertical: 0,
    color: color.text,
    textAlign: 'center',
    outlineWidth: 0,
  },
  unit: { marginBottom: space.xs },
});
