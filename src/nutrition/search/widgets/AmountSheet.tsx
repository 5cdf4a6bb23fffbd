/*
 * Draws a sheet with a number field, quick amounts and the macros they come to, but holds no state
 * itself. Typing, tapping a chip and tapping the whole amount all go through onType, and the
 * caller passes the new text and macros back down. A problem with the number is shown below the
 * field, yet it does not hold back onAdd, so the caller has to check the amount before adding
 * anything.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Chip, ChipRow, FieldProblem, readNumber, type NumberKind } from '@/shell/form';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { PillButton } from '@/shell/widgets/buttons/PillButton';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { Macros } from '../../records';
import { NumberInput } from '../../widgets/NumberInput';
import { MacroCells } from './MacroCells';

interface Amount {
  /** What the field is set to. */
  text: string;
  /**
   * Also the React key of a chip, so two usual amounts must not share a label.
   */
  label: string;
}

interface AmountSheetProps {
  name: string;
  detail?: string;
  picture?: ReactNode;
  /** How much, as it was typed. */
  text: string;
  onType(text: string): void;
  /**
   * Goes to the input and to the problem text alike, so both judge by the same kind of number.
   */
  number: NumberKind;
  /**
   * Stands beside the field and is the label of the input as well.
   */
  unit: string;
  /** Amounts that are a tap away. */
  usual: readonly Amount[];
  /** All that there is. */
  whole?: Amount;
  /**
   * Worked out by the caller for the present text; the sheet just shows them.
   */
  macros: Macros;
  disabled?: boolean;
  /**
   * Runs from the button and from the submit key of the keyboard.
   */
  onAdd(): void;
  onClose(): void;
}

/** Asks how much of something it was, and shows what that comes to. */
export function AmountSheet(props: AmountSheetProps) {
  const { name, detail, picture, text, onType, number, unit, usual, whole, macros, disabled } = props;
  const { onAdd, onClose } = props;
  // A chip is selected by comparing text, not value: with 100 typed the chip 100 lights up, with
  // 100.0 it does not. The button for the whole amount has no selected state.
  return (
    <Sheet
      name={name}
      onClose={onClose}
      footer={<Button label="＋ Add to list" size="large" stretch disabled={disabled} onPress={onAdd} />}
    >
      <View style={styles.head}>
        {picture}
        <View style={styles.texts}>
          <AppText type="head" role="heading" numberOfLines={2}>
            {name}
          </AppText>
          {!!detail && (
            <AppText type="small" color="soft" numberOfLines={1}>
              {detail}
            </AppText>
          )}
        </View>
      </View>
      <View style={styles.amount}>
        <View style={styles.input}>
          <NumberInput
            isLarge
            label={unit}
            number={number}
            value={text}
            onChangeText={onType}
            onSubmitEditing={onAdd}
          />
        </View>
        <AppText color="soft">{unit}</AppText>
      </View>
      <FieldProblem problem={readNumber(text, number).problem} />
      <ChipRow style={styles.usual}>
        {usual.map((amount) => (
          <Chip
            key={amount.label}
            label={amount.label}
            selected={amount.text === text}
            onPress={() => onType(amount.text)}
          />
        ))}
        {whole && (
          <PillButton
            label={whole.label}
            look={wholeLook}
            height={size.buttonSmall}
            type="actionSmall"
            side={14}
            onPress={() => onType(whole.text)}
          />
        )}
      </ChipRow>
      <View style={styles.macros}>
        <MacroCells {...macros} />
      </View>
    </Sheet>
  );
}

/**
 * Stands below its use, which works because the component reads it when it renders, after the
 * module has run.
 */
const wholeLook = { ground: 'transparent', ink: 'accent', line: 'accent' } as const;

/**
 * The texts take the room left beside the picture, so a long name is cut off instead of pushing it
 * aside.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1, gap: 2 },
  amount: { flexDirection: 'row', alignItems: 'center', gap: space.m, marginTop: space.l },
  input: { width: 128 },
  usual: { marginTop: space.m },
  macros: { marginTop: space.xl, marginBottom: space.s },
});
