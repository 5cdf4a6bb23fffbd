/*
 * Checks how a standing is read from answers that say more or less about it.
 */
import { standingFrom } from './standing';

/**
 * Three kilos above the target and losing 0.9 a week.
 */
const weights = { trendWeightKg: 78, targetWeightKg: 75, weeklyChangeKg: -0.9 };

// Against a planned -0.5, a change of -0.9 is 1.8 times the pace, hence 'ahead'. On Home the way
// is 79 - 84 = -5, and 78 is already past 79.
test.each([
  ['what the server says', { standing: 'ahead', onPace: false }, 'ahead'],
  ['only that the pace is kept', { ...weights, onPace: true }, 'on_pace'],
  ['only that it is not', { ...weights, onPace: false }, 'behind'],
  ['that a faster one is not the planned one', { ...weights, onPace: false, rateKgPerWeek: -0.5 }, 'ahead'],
  ['a target that is passed', { ...weights, targetWeightKg: 79, rateKgPerWeek: '-0.5', onPace: false }, 'arrived'],
  ['the same on Home', { ...weights, target_weight_kg: 79, targetWeightKg: null, startWeightKg: 84 }, 'arrived'],
  ['nothing', { ...weights }, 'unknown'],
])('reads %s', (_, answer, standing) => expect(standingFrom(answer)).toBe(standing));
