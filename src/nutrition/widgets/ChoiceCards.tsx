import { StyleSheet, View } from 'react-native';

import { choice, choiceInk } from '@/shell/form/choice';
import { disabledOpacity, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

export interface Choice<Value> {
  value: Value;
  label: string;
  desc?: string;
}

interface ChoiceCardsProps<Value> {
  /** What is chosen here, for a screen reader. */
  label: string;
  options: readonly Choice<Value>[];
  /** None is marked where it is none of the options. */
  value: Value | undefined;
  onChange(value: Value): void;
  /** Two cards a row have room for a sentence, a whole row of cards for a word. */
  inOneRow?: boolean;
  /** Answers to no tap, for a moment. */
  busy?: boolean;
  /** Something else has decided. */
  disabled?: boolean;
}

/** One of a few, all of them in sight. */
export function ChoiceCards<Value extends string | number>(props: ChoiceCardsProps<Value>) {
  const { label, options, value, onChange, inOneRow, busy, disabled } = props;
  const place = inOneRow ? styles.narrow : styles.wide;
  return (
    <View role="radiogroup" aria-label={label} style={[styles.group, disabled && styles.off]}>
      {options.map((option) => {
        const isChosen = option.value === value;
        const ink = choiceInk(isChosen);
        return (
          <Touchable
            key={option.value}
            role="radio"
            aria-checked={isChosen}
            aria-label={[option.label, option.desc].filter(Boolean).join(', ')}
            disabled={disabled || busy}
            onPress={() => onChange(option.value)}
            style={[choice.card, styles.card, place, inOneRow && styles.centred, isChosen && choice.selected]}
          >
            <AppText type={inOneRow ? 'actionSmall' : 'bodyStrong'} color={ink.label} numberOfLines={1}>
              {option.label}
            </AppText>
            {option.desc && (
              <AppText type="caption" color={ink.desc}>
                {option.desc}
              </AppText>
            )}
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  group: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  off: { opacity: disabledOpacity },
  // One that is left over fills its row alone.
  wide: { flexBasis: '45%' },
  narrow: { flexBasis: 64 },
  card: { flexGrow: 1, justifyContent: 'center', minHeight: size.buttonLarge, padding: space.m },
  centred: { alignItems: 'center', paddingHorizontal: space.xs, paddingVertical: space.s },
});
