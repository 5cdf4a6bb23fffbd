declare module 'gifenc' {
  type Palette = number[][];

  interface FrameOptions {
    palette?: Palette;
    delay?: number;
    transparent?: boolean;
    /** The colour through which the frame before shows. */
    transparentIndex?: number;
    /** 1 leaves the frame for the next one to draw on. */
    dispose?: number;
  }

  interface Encoder {
    /** The first frame's palette holds for those that bring none. `delay` is in milliseconds. */
    writeFrame(pixels: Uint8Array, width: number, height: number, options: FrameOptions): void;
    finish(): void;
    bytes(): Uint8Array<ArrayBuffer>;
  }

  export function GIFEncoder(): Encoder;
  export function quantize(rgba: Uint8ClampedArray, maxColors: number): Palette;
}
