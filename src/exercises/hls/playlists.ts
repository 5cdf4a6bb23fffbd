// A playlist has a line for each of its files, between lines that begin with "#" and tell about them.

const linesOf = (playlist: string) => playlist.split(/\r?\n/);
const isFile = (line: string) => line.trim() !== '' && !line.trim().startsWith('#');
const toText = (lines: string[]) => `${lines.join('\n')}\n`;

function resolve(line: string, base: string): string {
  try {
    return new URL(line.trim(), base).href;
  } catch {
    return line.trim();
  }
}

/** The absolute addresses of the files that a playlist names, in its order. */
export const filesOfPlaylist = (playlist: string, base: string): string[] =>
  linesOf(playlist)
    .filter(isFile)
    .map((line) => resolve(line, base));

interface Variant {
  address: string;
  /** Its place in the master playlist. */
  index: number;
}

/** The variants that a master playlist names, the sharpest first, whatever its order: where few are kept, it is those. */
export function variantsOfMaster(playlist: string, base: string): Variant[] {
  const variants: (Variant & { sharpness: number })[] = [];
  let about = '';
  for (const line of linesOf(playlist)) {
    if (line.trim().startsWith('#EXT-X-STREAM-INF')) about = line;
    if (!isFile(line)) continue;
    const [, width = 0, height = 0] = /RESOLUTION=(\d+)x(\d+)/.exec(about) ?? [];
    variants.push({ address: resolve(line, base), index: variants.length, sharpness: Number(width) * Number(height) });
    about = '';
  }
  return variants.sort((one, other) => other.sharpness - one.sharpness);
}

/** The playlist of one variant, with its files at the addresses that `place` gives for theirs. */
export function movePlaylist(
  playlist: string,
  base: string,
  place: (address: string, index: number) => string,
): string {
  let index = 0;
  return toText(linesOf(playlist).map((line) => (isFile(line) ? place(resolve(line, base), index++) : line)));
}

/** The master playlist with the variants that have a place on the device, and without the others. */
export function moveMasterPlaylist(playlist: string, base: string, places: ReadonlyMap<string, string>): string {
  const moved: string[] = [];
  /** Tells about the variant in the next line, and goes with it. */
  let about: string | undefined;
  for (const line of linesOf(playlist)) {
    if (isFile(line)) {
      const place = places.get(resolve(line, base));
      if (place) moved.push(...(about === undefined ? [] : [about]), place);
      about = undefined;
    } else if (line.trim().startsWith('#EXT-X-STREAM-INF')) about = line;
    else moved.push(line);
  }
  return toText(moved);
}
