import { useRef, useState } from 'react';

import type { LocalDate } from '@/core/localDate';
import { appAlert } from '@/shell/dialog/appAlert';
import { useForm } from '@/shell/form';
import { hapticSuccess } from '@/shell/haptics';

import { timeNow } from '../diary/mealTimes';
import { useNutritionStore } from '../store';
import type { BasketItem } from './basket';

const NOTHING: { basket: readonly BasketItem[] } = { basket: [] };

/** The foods that are logged together. `onLogged` follows once the device has all of them. */
export function useBasket(onLogged: () => void) {
  const { addMeal, fetchSummary } = useNutritionStore.getState();
  const kept = useForm('basket', NOTHING);
  const { basket } = kept.form;
  const setBasket = (next: (before: readonly BasketItem[]) => readonly BasketItem[]) =>
    kept.change((form) => ({ basket: next(form.basket) }));
  const [isLogging, setIsLogging] = useState(false);
  const isRunning = useRef(false);

  const handleLogAll = async (date: LocalDate, slot: string) => {
    if (basket.length === 0 || isRunning.current) return;
    isRunning.current = true;
    setIsLogging(true);
    const when = { date, time: timeNow(), meal_type: slot };
    let left = basket;
    try {
      for (const item of basket) {
        await addMeal({ ...when, ...item });
        // What is logged can't be logged again by the next try.
        setBasket((now) => (left = now.filter((other) => other !== item)));
      }
      // What was added meanwhile waits for the next time.
      if (left.length === 0) kept.letGo();
      // The meals show in any case; what else the server knows of the day may come later.
      fetchSummary(date).catch(() => {});
      hapticSuccess();
      onLogged();
    } catch {
      appAlert('Error', 'Could not log all foods. Anything already logged is saved.');
    }
    isRunning.current = false;
    setIsLogging(false);
  };

  return {
    basket,
    kept,
    isLogging,
    add: (...items: BasketItem[]) => setBasket((before) => [...before, ...items]),
    onClear: () => kept.letGo(),
    handleLogAll,
  };
}
