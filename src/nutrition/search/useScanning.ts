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

  const handleOpenScanner = async () => {
    if (!(await askForCamera('Allow camera access to scan barcodes.'))) return;
    lock.current = null;
    setIsOpen(true);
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
    if (!found) appAlert('Error', 'Could not reach the food database. Try again.');
    else if (found.food) onFood(found.food);
    else onUnknown(code.trim());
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
