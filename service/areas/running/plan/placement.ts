import { sum } from './history';

/** The weekdays of a week's runs, 0 is Monday. */
export interface Placement {
  long: number;
  /** In the order of the week. */
  hard: number[];
  easy: number[];
}

const WEEK = [0, 1, 2, 3, 4, 5, 6];

/** Days between two weekdays, whichever week they are in. */
const apart = (a: number, b: number) => Math.min((a - b + 7) % 7, (b - a + 7) % 7);

/** All ways to take `count` of `days`. */
function choices(days: number[], count: number): number[][] {
  if (count === 0) return [[]];
  return days.flatMap((day, index) => choices(days.slice(index + 1), count - 1).map((rest) => [day, ...rest]));
}

/** Low where runs are spread well: few of them in a row, and no long gaps. */
function crowding(days: number[]): number {
  const runs = [...days].sort((a, b) => a - b);
  const gaps = runs.map((day, index) => (runs[(index + 1) % runs.length]! - day + 6) % 7);
  const rows: number[] = [0];
  for (const gap of gaps) {
    rows[rows.length - 1]! += 1;
    if (gap > 0) rows.push(0);
  }
  // The week goes round: what begins on Monday may go on from Sunday.
  if (rows.length > 1) rows[0]! += rows.pop()!;
  return sum(rows.map((row) => row ** 2)) + sum(gaps.map((gap) => gap ** 2));
}

/** Hard days lie 48 hours apart, and as far from the long run as they can. */
function hardDaysAmong(days: number[], long: number, count: number): number[] {
  const free = days.filter((day) => apart(day, long) >= 2);
  for (let wanted = Math.min(count, free.length); wanted > 0; wanted -= 1) {
    const fitting = choices(free, wanted).filter((chosen) =>
      chosen.every((day, index) => index === 0 || apart(day, chosen[index - 1]!) >= 2),
    );
    const distance = (chosen: number[]) => sum(chosen.map((day) => apart(day, long)));
    const [best] = fitting.sort((a, b) => distance(b) - distance(a));
    if (best) return best;
  }
  return [];
}

/**
 * Puts a week's runs on the days that the runner has. The long run has its day for good, at the weekend where there is
 * one, so that two weeks with different numbers of runs still leave 48 hours between Sunday's run and Tuesday's.
 */
export function placeRuns(availableDays: number[], runsPerWeek: number, hardRuns: number): Placement {
  const days = availableDays.length > 0 ? availableDays : WEEK;
  const long = Math.max(...days);
  const others = days.filter((day) => day !== long).sort((a, b) => b - a);
  const count = Math.min(runsPerWeek, days.length) - 1;

  let best: Placement | undefined;
  let lowest = Infinity;
  for (const chosen of choices(others, count)) {
    const inOrder = chosen.toReversed();
    const hard = hardDaysAmong(inOrder, long, hardRuns);
    const isTired = inOrder.includes(long - 1);
    const cost = crowding([...inOrder, long]) + (isTired ? 1 : 0) - 100 * hard.length;
    if (cost >= lowest) continue;
    lowest = cost;
    best = { long, hard, easy: inOrder.filter((day) => !hard.includes(day)) };
  }
  return best!;
}
