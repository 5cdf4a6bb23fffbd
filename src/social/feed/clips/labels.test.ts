import { formatCount } from '@/social/formatCount';

import { paceText } from './labels';

it.each([
  [999, '999'],
  [1000, '1.0k'],
  [1150, '1.2k'],
  [12_340, '12.3k'],
])('counts %d as %s', (count, text) => expect(formatCount(count)).toBe(text));

it.each([
  [330, '5:30 /km'],
  [359.6, '6:00 /km'],
  [0, '–'],
  [null, '–'],
])('names the pace of %p seconds %s', (pace, text) => expect(paceText(pace)).toBe(text));
