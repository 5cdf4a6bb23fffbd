import { addDays, weekdayOf } from '../../../clock';
import type { Data } from '../../../data';
import { randomFrom } from '../../../random';
import { addMeal, type MealContent } from '../meals';
import { BANANA, BREAKFASTS, DINNERS, LUNCHES, SNACKS, type Dish } from './dishes';
import { portionOf } from './portions';

export interface Eater {
  personId: number;
  /** What they eat on each weekday, Monday first, as far as they manage. */
  calories: readonly number[];
  /** How many of their days have no word in the diary, from 0 to 1. */
  forgets: number;
  /** The section for what they eat before they run, if they have one. */
  runSection?: string;
}

interface Plate extends Pick<MealContent, 'date' | 'mealType' | 'time'> {
  dish: Dish;
}

/** Foods that are eaten alone are weighed, and the diary tells how much it was. */
export function eat(data: Data, personId: number, { dish, ...when }: Plate, factor = 1): void {
  const [grams, ...others] = Object.values(dish.grams);
  const isWeighed = others.length === 0;
  const weighed = Math.round((grams! * factor) / 5) * 5;
  const content = {
    ...when,
    name: dish.name,
    notes: isWeighed ? `${weighed}g` : '',
    ...portionOf(dish, isWeighed ? weighed / grams! : factor),
  };
  addMeal(data, personId, content, new Date(`${when.date}T${when.time ?? '21:00'}`).toISOString());
}

/** Now and then nobody looked at the clock. */
function platesOf({ runSection }: Eater, date: string, random: () => number): Plate[] {
  const plate = (mealType: string, hour: number, dishes: Dish[]): Plate => {
    const minutes = String(5 * Math.floor(random() * 12)).padStart(2, '0');
    const dish = dishes[Math.floor(random() * dishes.length)]!;
    return { date, mealType, time: `${String(hour).padStart(2, '0')}:${minutes}`, dish };
  };
  const plates = [plate('breakfast', 7, BREAKFASTS), plate('lunch', 12, LUNCHES)];
  if (random() < 0.7) plates.push({ ...plate('snack', 16, SNACKS), ...(random() < 0.2 && { time: null }) });
  if (runSection && random() < 0.5) plates.push(plate(runSection, 17, [BANANA]));
  return [...plates, plate('dinner', 19, DINNERS)];
}

/** Fills the diary from the first day to the last, with larger or smaller portions as the day asks for. */
export function keepDiary(
  data: Data,
  eater: Eater,
  first: string,
  last: string,
  skipped: readonly string[] = [],
): void {
  const random = randomFrom(eater.personId);
  for (let date = first; date <= last; date = addDays(date, 1)) {
    const plates = platesOf(eater, date, random);
    const planned = plates.reduce((sum, { dish }) => sum + portionOf(dish).calories, 0);
    const wanted = eater.calories[weekdayOf(date)]! * (0.92 + 0.16 * random());
    if (random() < eater.forgets || skipped.includes(date)) continue;
    for (const plate of plates) eat(data, eater.personId, plate, Math.min(1.7, Math.max(0.7, wanted / planned)));
  }
}
