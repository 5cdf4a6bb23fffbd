declare module 'gifenc' {
  type Palette = number[][];

  interface Encoder {
    /** The first frame's palette holds for those that bring none. `delay` is in milliseconds. */
    writeFrame(pixels: Uint8Array, width: number, height: number, options: { palette?: Palette; delay?: number }): void;
    finish(): void;
    bytes(): Uint8Array<ArrayBuffer>;
  }

  export function GIFEncoder(): Encoder;
  export function quantize(rgba: Uint8ClampedArray, maxColors: number): Palette;
  export function applyPalette(rgba: Uint8ClampedArray, palette: Palette): Uint8Array;
}
