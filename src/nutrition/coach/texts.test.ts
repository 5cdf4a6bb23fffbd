import { normalizeCoaching } from '../coachRecords';
import { goalLine, statusStats } from './texts';

test.each([
  [{ goalType: 'lose', rateKgPerWeek: -0.5 }, '↓ Losing · 0.5 kg/week'],
  [{ goalType: 'gain', rateKgPerWeek: 0.25 }, '↑ Gaining · 0.25 kg/week'],
  [{ goalType: 'maintain', rateKgPerWeek: 0 }, '— Maintaining'],
  [{}, '— Maintaining'],
])('tells the goal %j', (goal, line) => expect(goalLine(normalizeCoaching({ goal }))).toBe(line));

test.each([
  [-0.2, '-0.20', 'good'],
  [0.15, '+0.15', 'warn'],
  [0.145, '+0.15', 'warn'],
  [0, '0.00', undefined],
  [-0.001, '0.00', undefined],
  [null, '—', undefined],
])('shows a weekly change of %s as %s', (weeklyChangeKg, value, color) => {
  const change = statusStats(normalizeCoaching({ weeklyChangeKg }))[2];
  expect(change).toMatchObject({ value });
  expect(change?.color).toBe(color);
});

test('rounds halves up, as the scale would show them', () => {
  const [burn, trend] = statusStats(normalizeCoaching({ tdee: 2412.5, trendWeightKg: 72.35 }));
  expect([burn?.value, trend?.value]).toEqual(['2413', '72.4']);
});
