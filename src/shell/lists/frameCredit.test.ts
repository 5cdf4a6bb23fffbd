/*
 * Feeds made-up frame times to the credit and checks when whole cards become affordable. Steps are
 * counted in frames of a 60th of a second: 1 is in time, 2 means one frame lost.
 */
import { createFrameCredit } from './frameCredit';

/** A frame each time, after so many frames' time. */
const moving = () => {
  const credit = createFrameCredit();
  let time = 1000;
  const note = (steps: readonly number[]) => steps.forEach((step) => credit.note((time += (step * 1000) / 60)));
  return { credit, note };
};
const inTime = (count: number) => Array<number>(count).fill(1);

test.each([
  ['one hitch', [1, 2, 1], true],
  ['a hitch now and then', [2, ...inTime(150), 2, ...inTime(150), 2, ...inTime(150), 2], true],
  ['a card that takes three frames', [1, 3, 1], false],
  ['hitches again and again', [2, ...inTime(30), 2, ...inTime(30), 2], false],
])('%s: whole cards are worth it: %s', (_, steps, isGood) => {
  const { credit, note } = moving();
  // 201 frames in time fill the credit to its limit of 200. A step of 3 then loses two frames and
  // costs all 200, while a single 2 leaves 100.
  note([...inTime(201), ...steps]);
  expect(credit.isGood()).toBe(isGood);
});

test('a list begins with sketches', () => {
  const { credit, note } = moving();
  note(inTime(100));
  expect(credit.isGood()).toBe(false);
});

test('after a while in time whole cards are tried again, and a rest is no late frame', () => {
  const { credit, note } = moving();
  // The 5 loses four frames, and the credit stops at -200. 300 frames in time bring it to 100,
  // still short of 200.
  note([...inTime(201), 5, ...inTime(300)]);
  expect(credit.isGood()).toBe(false);
  credit.pause();
  // After the pause, the long step counts as one frame in time.
  note([1000, ...inTime(100)]);
  expect(credit.isGood()).toBe(true);
});
