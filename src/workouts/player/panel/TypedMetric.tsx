import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';

import { useTypeStyles } from '@/shell/fonts/typeface';
import { appAlert } from '@/shell/dialog/appAlert';
import { REPS, REST_S, SETS, WEIGHT_KG } from '@/exercises/sets/setNumbers';
import { numberInput, readNumber, type NumberKind } from '@/shell/form/typedNumber';
import { color } from '@/shell/theme';

import { METRIC_GROWTH, MetricLabel, metricStyles } from './MetricLabel';
import { onlyNumber } from './metrics';
import type { MetricField } from '../records';
import type { WorkoutPlayerMetric } from './model';
import { WORKOUT_PLAYER_CONTROLS_TOKENS as tokens } from './tokens';

/** When a typed value is told: with every change, or once, when its field is left. */
export type Reporting = 'change' | 'commit';

/** What the server refuses would keep everything else in the workout from being saved as well. */
const kinds: Record<MetricField, NumberKind> = {
  // Nothing says yet how many there are.
  sets: { ...SETS, min: 0 },
  reps: REPS,
  weightKg: WEIGHT_KG,
  restSec: REST_S,
};

interface TypedMetricProps {
  metric: WorkoutPlayerMetric;
  reporting: Reporting;
  onChange(text: string): void;
  onTyping?(isTyping: boolean): void;
}

/** A value of a draft. The whole cell is its field. */
export function TypedMetric({ metric, reporting, onChange, onTyping }: TypedMetricProps) {
  const { field, label, value, editable } = metric;
  const typeStyles = useTypeStyles();
  /** Null while nobody types: then the value shows as it is held. */
  const [typed, setTyped] = useState<string | null>(null);
  const unreported = useRef<string | null>(null);

  const kind = kinds[field];
  const report = () => {
    const text = unreported.current;
    if (text === null || readNumber(text, kind).problem) return;
    unreported.current = null;
    if (text !== value) onChange(text);
  };
  /** There is no room for a sentence beside so small a field. */
  const refuse = () => {
    const { problem } = readNumber(unreported.current ?? '', kind);
    unreported.current = null;
    if (problem) appAlert(label, problem);
  };
  const type = (text: string) => {
    const number = onlyNumber(text);
    setTyped(number);
    unreported.current = number;
    if (reporting === 'change') report();
  };
  // What was typed counts as well when the player is left over it.
  const reportWhenGone = useEffectEvent(report);
  useLayoutEffect(() => () => reportWhenGone(), []);

  return (
    <View style={metricStyles.place}>
      <TextInput
        value={typed ?? value}
        onChangeText={type}
        onFocus={() => {
          setTyped(value);
          onTyping?.(true);
        }}
        onBlur={() => {
          report();
          refuse();
          setTyped(null);
          onTyping?.(false);
        }}
        editable={editable}
        aria-label={label}
        placeholder="—"
        placeholderTextColor={tokens.colors.label}
        {...numberInput(kind)}
        maxFontSizeMultiplier={METRIC_GROWTH}
        returnKeyType="done"
        // A browser selects a moment later, which would take the first digit out of an empty field again.
        selectTextOnFocus={value !== ''}
        cursorColor={tokens.colors.accent}
        selectionColor={color.accentLine}
        style={[typeStyles.figureS, metricStyles.cell, styles.field, typed !== null && styles.focused]}
      />
      <View style={styles.label}>
        <MetricLabel>{label}</MetricLabel>
      </View>
    </View>
  );
}

const { fieldHorizontalPadding, fieldVerticalPadding } = tokens.dimensions;

const styles = StyleSheet.create({
  field: { paddingTop: 20, paddingBottom: 6, color: tokens.colors.text, outlineWidth: 0 },
  focused: { borderColor: tokens.colors.accent },
  label: {
    position: 'absolute',
    top: fieldVerticalPadding + 1,
    left: fieldHorizontalPadding + 1,
    pointerEvents: 'none',
  },
});
