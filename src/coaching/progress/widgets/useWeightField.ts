import { useState } from 'react';

import { bodyWeight, shortDay } from '@/core/format';
import { localToday, type LocalDate } from '@/core/localDate';
import { BODY_WEIGHT } from '@/nutrition/amountKinds';
import { useNutritionStore } from '@/nutrition/store';
import { appAlert } from '@/shell/dialog/appAlert';
import { readNumber } from '@/shell/form';

import type { WeightProgress } from '../../progressRecords';
import { contradictionTo } from '../weighIns';

interface WeightFieldOptions {
  entries: WeightProgress['entries'];
  /** Today, unless an earlier weight is put right. */
  date?: LocalDate;
  opening?: string;
  onLogged?(): void;
}

/**
 * A field for what somebody weighs. It asks about a weight that is far from the others. What is typed isn't kept for
 * another day, when it would be wrong.
 */
export function useWeightField({ entries, date, opening = '', onLogged }: WeightFieldOptions) {
  const [text, setText] = useState(opening);
  const { value: weightKg } = readNumber(text, BODY_WEIGHT);
  const log = () => {
    if (weightKg === null) return;
    const weighIn = { date: date ?? localToday(), weightKg };
    const save = () => {
      void useNutritionStore.getState().logWeight(weightKg, weighIn.date);
      setText('');
      onLogged?.();
    };
    const other = contradictionTo(weighIn, entries);
    if (!other) return save();
    appAlert(
      `Is ${bodyWeight(weightKg)} right?`,
      `You weighed ${bodyWeight(other.weightKg)} on ${shortDay(other.date)}.`,
      [
        { text: 'Change it', style: 'cancel' },
        { text: 'Yes, log it', onPress: save },
      ],
    );
  };
  return {
    field: {
      number: BODY_WEIGHT,
      value: text,
      onChangeText: setText,
      onSubmitEditing: log,
      returnKeyType: 'done' as const,
    },
    isChanged: text !== opening,
    canLog: weightKg !== null,
    log,
  };
}
