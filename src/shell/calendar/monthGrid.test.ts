/*
 * Checks the month grid and the steps between months with dates at their edges.
 */
import { firstOfMonth, monthGrid, monthTitle } from './monthGrid';

// A day, then the blanks before the month, its days and the blanks after. September 2024 starts on
// a Sunday: 6 + 30 + 6 fills six weeks. February 2021 starts on a Monday and fills exactly four.
it.each([
  ['2024-09-15', 6, 30, 6],
  ['2021-02-28', 0, 28, 0],
  ['2025-06-01', 6, 30, 6],
  ['2024-02-29', 3, 29, 3],
])('the weeks around %s', (day, before, days, after) => {
  const grid = monthGrid(firstOfMonth(day));
  const first = grid.findIndex((cell) => cell !== null);
  expect([first, grid.filter(Boolean).length, grid.length - first - days]).toEqual([before, days, after]);
  expect(grid[first]).toBe(`${day.slice(0, 8)}01`);
  expect(grid[first + days - 1]).toBe(`${day.slice(0, 8)}${days}`);
});

it('steps over the end of a year both ways', () => {
  expect(firstOfMonth('2025-01-31', -1)).toBe('2024-12-01');
  expect(firstOfMonth('2024-12-31', 1)).toBe('2025-01-01');
  // Counting from the 31st must not skip the shorter February.
  expect(firstOfMonth('2025-01-31', 1)).toBe('2025-02-01');
  expect(monthTitle('2025-03-01')).toBe('March 2025');
});
