/** The size of a picture whose longer side is at most `longestSide`. */
export function fitWithin(longestSide: number, { width, height }: { width: number; height: number }) {
  const part = Math.min(1, longestSide / Math.max(width, height));
  return { width: Math.round(width * part), height: Math.round(height * part) };
}
