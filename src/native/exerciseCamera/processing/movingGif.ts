import { GIFEncoder, quantize } from 'gifenc';

import { nearestColors, type FindColors } from './nearestColors';

/** A GIF has 256, and one of them stands for what stays as it is. */
const MOST_COLORS = 255;
/** What changes less, over red, green and blue together, is the camera's noise. Kept, it would fill most of the file. */
const NOISE = 24;

/** A GIF of a film. Each frame holds only what has changed. */
export class MovingGif {
  private readonly gif = GIFEncoder();
  /** The picture so far, and the colours that all frames share: with their own, what stands still would flicker. */
  private begun: { shown: Uint8ClampedArray; findColors: FindColors; unchanged: number } | undefined;

  /** Every frame shows for `delay` milliseconds. */
  constructor(private readonly delay: number) {}

  add({ data, width, height }: Pick<ImageData, 'data' | 'width' | 'height'>): void {
    const { gif, delay } = this;
    if (!this.begun) {
      const palette = quantize(data, MOST_COLORS);
      const findColors = nearestColors(palette);
      this.begun = { shown: data, findColors, unchanged: palette.length };
      gif.writeFrame(findColors(data), width, height, { palette: [...palette, [0, 0, 0]], delay });
      return;
    }
    const { shown, findColors, unchanged } = this.begun;
    const colors = findColors(data);
    keepChanges(colors, data, shown, unchanged);
    gif.writeFrame(colors, width, height, { delay, transparent: true, transparentIndex: unchanged, dispose: 1 });
  }

  finish(): Uint8Array<ArrayBuffer> {
    this.gif.finish();
    return this.gif.bytes();
  }
}

/**
 * Marks what is still as `shown`, and takes over the rest into that. What changes slowly is compared with what shows,
 * not with the frame before, so that it comes along as well.
 */
export function keepChanges(
  colors: Uint8Array,
  pixels: Uint8ClampedArray,
  shown: Uint8ClampedArray,
  unchanged: number,
): void {
  for (let pixel = 0, red = 0; pixel < colors.length; pixel += 1, red += 4) {
    let change = 0;
    for (let at = red; at < red + 3; at += 1) change += Math.abs(pixels[at]! - shown[at]!);
    if (change < NOISE) colors[pixel] = unchanged;
    else for (let at = red; at < red + 3; at += 1) shown[at] = pixels[at]!;
  }
}
