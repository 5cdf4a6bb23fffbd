/**
 * Chooses the sentence below a streak's number: special counts get their own, and the rest rotate
 * through a fixed list, so the same count gives the same line each time.
 */
const LINES = [
  'Consistency is compounding.',
  "Show up tomorrow and it's even harder to stop.",
  'This is how habits are built.',
  'Momentum looks good on you.',
  'Small days, big results.',
];

export type StreakUnit = 'day' | 'week';

const rules = {
  day: { legendary: 100, habits: [30, 60, 90], first: 'Day one. Every streak starts here.' },
  week: { legendary: 52, habits: [4, 12, 26], first: 'Week one. Every streak starts here.' },
};

/** A line that goes with so many days or weeks. */
export function blurb(count: number, unit: StreakUnit): string {
  const { legendary, habits, first } = rules[unit];
  // The order decides: 105 days is also 15 full weeks, but ends here.
  if (count >= legendary) return `${count} ${unit}s — legendary consistency.`;
  if (habits.includes(count)) return `${count} ${unit}s. That's a real habit now.`;
  if (unit === 'day' && count === 7) return 'A full week. Keep rolling.';
  if (unit === 'day' && count > 7 && count % 7 === 0) return `${count / 7} weeks strong — keep rolling.`;
  // The remainder picks the line: 2 and 7 weeks both give index 2.
  return count === 1 ? first : LINES[count % LINES.length]!;
}
