/*
 * Works out where a scroller may rest and where a throw ends, from plain numbers, without any
 * scroller or layout.
 */
import { restingOffset, snapOffsets } from './snapOffsets';

it.each([
  [
    'a wheel with an empty row at each end',
    { interval: 38, visible: 114, content: 5 * 38 + 76 },
    [0, 38, 76, 114, 152],
  ],
  ['cards that are narrower than the screen', { interval: 362, visible: 412, content: 3 * 362 - 10 }, [0, 362, 664]],
  ['pages whose measures were rounded', { interval: 411.4, visible: 411, content: 1234 }, [0, 411.4, 823]],
  ['nothing to scroll', { interval: 362, visible: 412, content: 352 }, []],
])('rests at the places of %s', (_, measures, offsets) => {
  // With the rounded pages, 2 * 411.4 = 822.8 lies within 1 of the end, so only the end itself,
  // 823, is kept.
  expect(snapOffsets({ alignment: 'start', ...measures })).toEqual(offsets);
});

it('centres what it rests at', () => {
  // The 100 left beside a card is halved: 300 - 50 gives 250, then 550; 850 would lie past the end
  // at 800.
  const measures = { interval: 300, visible: 400, content: 1200, alignment: 'center' } as const;
  expect(snapOffsets(measures)).toEqual([0, 250, 550, 800]);
});

it('goes where a throw leads, or to the next place only', () => {
  const pages = [0, 400, 800, 1200];
  expect(restingOffset(pages, 400, 1300, false)).toBe(1200);
  expect(restingOffset(pages, 400, 1300, true)).toBe(800);
  expect(restingOffset(pages, 400, -900, true)).toBe(0);
  expect(restingOffset(pages, 400, 520, true)).toBe(400);
});
