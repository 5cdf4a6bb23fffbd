/*
 * Checks how sticker options and a run's data together decide the graphic and the frame size,
 * which accents count as dark, and how split bars are laid out.
 */
import { splitBars } from './splitBars';
import { graphicOf, isDarkAccent, stickerDims, type StickerFlags, type StickerOptions } from './sticker';

const run: StickerFlags = { hasRoute: true, hasSplits: true, hasElev: true };
const treadmill = { ...run, hasRoute: false, hasElev: false };

// The size hangs on whether there is a graphic, so both are checked together. In the last row
// nothing can be drawn: routeOnly and the horizontal layout are ignored and the size stays 300 ×
// 400.
it.each<[StickerOptions, StickerFlags, string | null, number, number]>([
  [{}, run, 'route', 300, 400],
  [{ layout: 'horizontal', variant: 'elevation' }, run, 'elevation', 340, 150],
  [{ layout: 'horizontal', routeOnly: true }, run, 'route', 300, 300],
  [{ variant: 'elevation' }, { ...run, hasElev: false }, 'route', 300, 400],
  [{ variant: 'splits', routeOnly: true }, treadmill, 'splits', 300, 300],
  [{ variant: 'route', routeOnly: true, layout: 'horizontal' }, treadmill, null, 300, 400],
])('%j of %j draws %s in %i × %i', (options, flags, graphic, w, h) => {
  expect(graphicOf(options, flags)).toBe(graphic);
  expect(stickerDims(options, flags)).toEqual({ w, h });
});

// Only six hex digits are weighed: #0000ff comes to about 29, below the limit of 80, and #C8FF00
// to about 209. #111 and a colour name don't match the pattern and count as not dark.
it('gives only dark lines a light halo', () => {
  expect(['#111111', '#C8FF00', '#0000ff', '#111', 'black'].map(isDarkAccent)).toEqual([
    true,
    false,
    true,
    false,
    false,
  ]);
});

it('stands the kilometres side by side, the quickest highest', () => {
  const box = { width: 140, height: 140, padding: 20 };
  const heights = (splits: number[]) => splitBars(splits, box).map(({ height }) => Math.round(height));
  expect(heights([300, 400, 600])).toEqual([100, 68, 35]);
  expect(heights([300, 300])).toEqual([80, 80]);
  expect(heights([300, 0])).toEqual([100, 35]);

  // Of the inner width of 100 one gap takes 4, which leaves two bars of 48. The second starts at
  // 20 + 48 + 4 = 72, and its foot is at 140 − 20 = 120.
  const [first, second] = splitBars([300, 400], box);
  expect([first!.x, first!.width, second!.x, second!.y + second!.height]).toEqual([20, 48, 72, 120]);
  const gap = (count: number) => {
    const [a, b] = splitBars(Array<number>(count).fill(300), box);
    return b!.x - a!.x - a!.width;
  };
  expect([gap(16), gap(17)]).toEqual([expect.closeTo(4), expect.closeTo(2)]);
});
