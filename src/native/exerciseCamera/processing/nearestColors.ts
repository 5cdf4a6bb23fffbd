export type FindColors = (pixels: Uint8ClampedArray) => Uint8Array;

const SHADES = 2 ** 7;

/**
 * Gives the function that finds each pixel's nearest colour. The GIF library has one as well, which tells fewer shades
 * apart and gives grey floors and walls a tint.
 */
export function nearestColors(palette: readonly (readonly number[])[]): FindColors {
  const known = new Int16Array(SHADES ** 3).fill(-1);

  const find = (red: number, green: number, blue: number): number => {
    const distances = palette.map(([r = 0, g = 0, b = 0]) => (r - red) ** 2 + (g - green) ** 2 + (b - blue) ** 2);
    return distances.indexOf(Math.min(...distances));
  };
  return (pixels) => {
    const colors = new Uint8Array(pixels.length / 4);
    for (let pixel = 0, at = 0; pixel < colors.length; pixel += 1, at += 4) {
      const [red, green, blue] = [pixels[at]!, pixels[at + 1]!, pixels[at + 2]!];
      const shade = ((red >> 1) * SHADES + (green >> 1)) * SHADES + (blue >> 1);
      if (known[shade] === -1) known[shade] = find(red, green, blue);
      colors[pixel] = known[shade]!;
    }
    return colors;
  };
}
