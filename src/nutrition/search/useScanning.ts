import { useRef, useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';
import { askForCamera } from '@/shell/scanner/askForCamera';

import type { Food, SavedMeal } from '../foodRecords';
import { useNutritionStore } from '../store';
import { findByBarcode } from './barcodes';

interface Found {
  handleLogSaved(meal: SavedMeal): void;
  onFood(food: Food): void;
  onUnknown(barcode: string): void;
}

/** From a code to what it stands for: a meal of one's own first, then the database. */
export function useScanning({ handleLogSaved, onFood, onUnknown }: Found) {
  const [isOpen, setIsOpen] = useState(false);
  const [isLookingUp, setIsLookingUp] = useState(false);
  const [isTorchOn, setIsTorchOn] = useState(false);
  /** The camera reports a code many times a second: only the first report counts. Null while it may read. */
  const lock = useRef<object | null>({});

  const open = () => {
    lock.current = null;
    setIsOpen(true);
  };
  const handleOpenScanner = async () => {
    if (await askForCamera('Allow camera access to scan barcodes.')) open();
  };
  const close = () => {
    // What the camera still reports, or the database still answers, comes too late.
    lock.current = {};
    setIsOpen(false);
    setIsLookingUp(false);
  };

  const handleCode = async (code: string) => {
    if (lock.current) return;
    const lookup = {};
    lock.current = lookup;
    const { savedMeals, lookupBarcode } = useNutritionStore.getState();
    const saved = findByBarcode(savedMeals, code);
    if (saved) {
      close();
      return appAlert('From your vault', `${saved.name} · ${saved.calories} kcal — log it?`, [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Log it', onPress: () => handleLogSaved(saved) },
      ]);
    }
    setIsLookingUp(true);
    const found = await lookupBarcode(code).then(
      (food) => ({ food }),
      () => null,
    );
    if (lock.current !== lookup) return;
    close();
    if (!found) tellUnreachable(code);
    else if (found.food) onFood(found.food);
    else onUnknown(code.trim());
  };
  /** Nobody has to find the code on the packet a second time, and without reception the label says it all. */
  const tellUnreachable = (code: string) => {
    const lookUpAgain = () => {
      open();
      void handleCode(code);
    };
    appAlert('Error', 'Could not reach the food database. Try again.', [
      { text: 'Try again', onPress: lookUpAgain },
      { text: 'Type in the label', onPress: () => onUnknown(code.trim()) },
      { text: 'Cancel', style: 'cancel' },
    ]);
  };

  return {
    isOpen,
    isLookingUp,
    torch: { isOn: isTorchOn, onTurn: setIsTorchOn },
    handleOpenScanner,
    onCode: (code: string) => void handleCode(code),
    onClose: close,
  };
}
