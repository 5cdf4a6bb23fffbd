/*
 * Asks for the grams of one food and hands a weighed item to onAdd. The typed text is held here
 * and read anew on each render, so the macros shown and the item added come from the same number.
 */
import { useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';
import { readNumber } from '@/shell/form/typedNumber';

import { GRAMS } from '../../amountKinds';
import type { Food } from '../../foodRecords';
import { macrosForGrams } from '../amounts';
import { weighedItem, type BasketItem } from '../basket';
import { AmountSheet } from './AmountSheet';
import { FoodPicture } from './FoodPicture';

interface GramsSheetProps {
  food: Food;
  /** What the field begins with. */
  grams: string;
  disabled: boolean;
  onAdd(item: BasketItem): void;
  onClose(): void;
}

const usual = ['50', '100', '150', '200'].map((text) => ({ text, label: text }));

export function GramsSheet({ food, grams: first, disabled, onAdd, onClose }: GramsSheetProps) {
  // Just the first value counts: a later change of the prop does not reach the field without a new
  // mount.
  const [text, setText] = useState(first);
  const { value, problem } = readNumber(text, GRAMS);
  // Text without a value counts as 0, so the macros can still be worked out.
  const grams = value ?? 0;
  const handleLog = () => {
    // With 150 typed, an item of 150 grams is added. Without an amount above 0 the alert asks for
    // one, unless the text has a problem, which the sheet already shows below the field.
    if (grams > 0) onAdd(weighedItem(food, grams));
    else if (!problem) appAlert('Invalid amount', 'Enter how many grams you ate.');
  };
  return (
    <AmountSheet
      name={food.name}
      detail={food.brand}
      picture={food.imageUrl ? <FoodPicture uri={food.imageUrl} /> : undefined}
      text={text}
      onType={setText}
      number={GRAMS}
      unit="grams"
      usual={usual}
      macros={macrosForGrams(food, grams)}
      disabled={disabled}
      onAdd={handleLog}
      onClose={onClose}
    />
  );
}
