import { StyleSheet } from 'react-native';

import { Segmented as Track } from '../widgets/Segmented';
import { BG, BORDER } from './palette';

export interface SegmentedProps<Value extends string> {
  options: readonly { value: Value; label: string }[];
  value: Value;
  onChange(value: Value): void;
  /** What is chosen here, for a screen reader; without it the choices themselves say so. */
  label?: string;
}

export function Segmented<Value extends string>({ options, value, onChange, label }: SegmentedProps<Value>) {
  return (
    <Track
      label={label ?? options.map((option) => option.label).join(', ')}
      options={options.map((option) => ({ key: option.value, label: option.label }))}
      value={value}
      onChange={onChange}
      style={styles.track}
    />
  );
}

const styles = StyleSheet.create({
  // On a card the usual track would not show.
  track: { borderWidth: 1, borderColor: BORDER, backgroundColor: BG },
});
