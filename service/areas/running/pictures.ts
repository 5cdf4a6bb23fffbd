import { createHash } from 'node:crypto';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import { drawRoute } from '../map/drawRoute';
import type { RunRow, RunType } from './records';

/** The colour of each kind of run, as the app shows it beside the picture. */
const ACCENT: Record<RunType, string> = {
  easy: '#C8FF00',
  tempo: '#FFB020',
  interval: '#FF5C5C',
  long: '#53D8FF',
  race: '#C77DFF',
  walk: '#2dd4bf',
};

type Drawn = Pick<RunRow, 'id' | 'route' | 'runType'>;

const hashes = new WeakMap<Drawn['route'], string>();

/**
 * Pictures are shown without a sign-in, so the name is one that only those can know who were told it, or who know the
 * way. Another way has another name, and the same one is drawn once.
 */
export function pictureName({ route, runType }: Drawn): string {
  const hash = hashes.get(route) ?? createHash('sha256').update(JSON.stringify(route)).digest('hex');
  hashes.set(route, hash);
  return `${runType}-${hash}.png`;
}

/** The picture of a run's way on the map; null where there is no way. It is drawn when somebody first looks at it. */
export const mapPreviewOf = (run: Drawn): { status: 'ready'; url: string } | null =>
  run.route.length > 1 ? { status: 'ready', url: `/api/running/runs/${run.id}/map/${pictureName(run)}` } : null;

const inWork = new Map<string, Promise<Buffer>>();

/** Kept in the folder once it is drawn. */
export function pictureOf(run: Drawn, folder: string): Promise<Buffer> {
  const file = join(folder, pictureName(run));
  const draw = async () => {
    const picture = await drawRoute(run.route, ACCENT[run.runType]);
    await mkdir(folder, { recursive: true });
    // Whole or not at all, also when the service ends in between.
    await writeFile(`${file}.new`, picture);
    await rename(`${file}.new`, file);
    return picture;
  };
  const picture = inWork.get(file) ?? readFile(file).catch(draw);
  inWork.set(file, picture);
  return picture.finally(() => inWork.delete(file));
}
