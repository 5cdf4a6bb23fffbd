/*
 * Checks that paces round to whole seconds and missing ones become a dash.
 */
import { paceText } from './labels';

it.each([
  [330, '5:30/km'],
  [359.6, '6:00/km'],
  [0, '–'],
  [null, '–'],
])('names the pace of %p seconds %s', (pace, text) => expect(paceText(pace)).toBe(text));
