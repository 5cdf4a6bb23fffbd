import { readdir } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join, parse } from 'node:path';

import type { FastifyInstance } from 'fastify';

import type { Data } from './data';
import type { Tokens } from './signIn';

export interface ServiceContext {
  data: Data;
  /** Where files that people upload are kept; they are served under /media/. */
  uploadDir: string;
  tokens: Tokens;
}

/**
 * One part of the API. A file in `areas/` that exports `area` takes part by itself: its routes are served, and its
 * demo data is made once, at the first start that finds the file.
 */
export interface Area {
  /** Areas whose demo data must be there before this one's. */
  after?: string[];
  demo?(context: ServiceContext): void | Promise<void>;
  routes(app: FastifyInstance, context: ServiceContext): void;
}

export async function findAreas(): Promise<Map<string, Area>> {
  const folder = join(__dirname, 'areas');
  // Unlike import(), it takes TypeScript wherever the service runs: alone, in unit tests and in journeys.
  const load = createRequire(__filename) as (file: string) => { area: Area };
  const areas = new Map<string, Area>();
  for (const file of (await readdir(folder)).sort()) {
    const { name, ext } = parse(file);
    if (ext !== '.ts' || name.endsWith('.test')) continue;
    areas.set(name, load(join(folder, file)).area);
  }
  return areas;
}

export async function seedAreas(areas: Map<string, Area>, context: ServiceContext): Promise<void> {
  const seed = async (name: string): Promise<void> => {
    const area = areas.get(name);
    if (!area) throw new Error(`There is no area "${name}"`);
    for (const earlier of area.after ?? []) await seed(earlier);
    const { demo } = area;
    if (demo) await context.data.seedOnce(name, () => demo(context));
  };
  for (const name of areas.keys()) await seed(name);
}
