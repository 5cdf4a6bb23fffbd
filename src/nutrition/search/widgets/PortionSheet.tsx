/*
 * Asks how many portions of a food were eaten and hands the result on as a basket item. The typed
 * text is the one state; number, unit and macros are worked out from it on each render.
 */
import { useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';
import { readNumber } from '@/shell/form/typedNumber';

import { PORTIONS } from '../../amountKinds';
import { timesMacros } from '../amounts';
import { portionedItem, type BasketItem, type PortionItem } from '../basket';
import { AmountSheet } from './AmountSheet';

interface PortionSheetProps {
  item: PortionItem;
  disabled: boolean;
  onAdd(item: BasketItem): void;
  onClose(): void;
}

const usual = ['0.5', '1', '2'].map((text) => ({ text, label: `×${text}` }));

export function PortionSheet({ item, disabled, onAdd, onClose }: PortionSheetProps) {
  const [text, setText] = useState('1');
  const { value, problem } = readNumber(text, PORTIONS);
  // While there is no readable number this is 0, so the macros are multiplied by 0 and nothing can
  // be added.
  const portions = value ?? 0;
  // A missing `whole` counts as 0. Its shortcut appears only above 1, since ×1 is among the usual
  // ones already.
  const { whole = 0 } = item;
  // The alert is for an amount that isn't above 0 though `readNumber` reports no problem.
  const handleAddPortion = () => {
    if (portions > 0) onAdd(portionedItem(item, portions));
    else if (!problem) appAlert('Invalid portion', 'Enter how much you ate, e.g. 1 or 0.5.');
  };
  return (
    <AmountSheet
      name={item.name}
      detail={`1 portion = ${item.calories} kcal`}
      text={text}
      onType={setText}
      number={PORTIONS}
      unit={portions === 1 ? 'portion' : 'portions'}
      usual={usual}
      whole={whole > 1 ? { text: String(whole), label: `whole ×${whole}` } : undefined}
      macros={timesMacros(item, portions)}
      disabled={disabled}
      onAdd={handleAddPortion}
      onClose={onClose}
    />
  );
}
