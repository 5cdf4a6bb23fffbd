import { addDays, daysBetween } from '../../clock';

/** Days that say nothing of how somebody lives: from the first to the last. */
interface Break {
  from: string;
  to: string;
}

/** A body that gets more or less to eat than before gains or loses a kilogram or two of water in so many days. */
const WATER_DAYS = 10;
/** Who writes nothing down for so long is away, and eats otherwise. */
const AWAY_DAYS = 3;

/**
 * What interrupts a steady life: the beginnings of another way of eating, and times away. The longer those were, the more
 * water they leave. Takes the days that have meals oldest first.
 */
export function breaksOf(beginnings: readonly string[], mealDays: readonly string[]): Break[] {
  const away = mealDays.slice(1).flatMap((back, index) => {
    const days = daysBetween(mealDays[index]!, back) - 1;
    return days < AWAY_DAYS ? [] : { from: addDays(back, -days), to: addDays(back, Math.min(days, WATER_DAYS) - 1) };
  });
  return [...beginnings.map((from) => ({ from, to: addDays(from, WATER_DAYS - 1) })), ...away];
}

/** The days between the breaks. Whatever is given with the same breaks has its stretches in the same places. */
export function stretchesOf<Day extends { date: string }>(days: readonly Day[], breaks: readonly Break[]): Day[][] {
  const stretches: Day[][] = Array.from({ length: breaks.length + 1 }, () => []);
  for (const day of days) {
    const begun = breaks.filter(({ from }) => from <= day.date);
    if (begun.every(({ to }) => to < day.date)) stretches[begun.length]!.push(day);
  }
  return stretches;
}
