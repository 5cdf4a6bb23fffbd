import { STANDINGS, type Standing } from '@/core/contract/goals';
import { read } from '@/core/api/fields';

/**
 * Where the server says that somebody stands on the way to their weight. Not every server does: then it is worked out
 * from the weights in the answer, and from whether they keep the planned pace.
 */
export function standingFrom(answer: unknown): Standing {
  const { number, text, value } = read(answer);
  const told = STANDINGS.find((one) => one === text('standing'));
  if (told) return told;
  const [trend, target, start] = [
    number('trendWeightKg', null),
    number('targetWeightKg', null),
    number('startWeightKg', null),
  ];
  const [change, rate] = [number('weeklyChangeKg'), number('rateKgPerWeek')];
  if (trend !== null && target !== null) {
    const way = rate || (start === null ? 0 : target - start);
    if (way !== 0 && (trend - target) * way >= 0) return 'arrived';
  }
  const isOnPace = value('onPace');
  if (typeof isOnPace !== 'boolean') return 'unknown';
  if (isOnPace) return 'on_pace';
  return rate !== 0 && change / rate > 1 ? 'ahead' : 'behind';
}
