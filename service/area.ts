import { readdir } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';

import type { FastifyInstance } from 'fastify';

import type { Data } from './data';
import type { Tokens } from './signIn';

export interface ServiceContext {
  data: Data;
  /** Everything that the service keeps lies in this folder. Nobody can load it, except for what is in `uploadDir`. */
  dataDir: string;
  /** Where files that people upload are kept; they are served under /media/. */
  uploadDir: string;
  tokens: Tokens;
}

/**
 * One part of the API. It takes part by itself when it is exported as `area` from `areas/<subject>/routes.ts`, or from
 * another file of that folder whose name ends in "Routes". Its demo data is made once, at the first start that finds it.
 */
export interface Area {
  /** Subjects whose demo data must be there before this one's. */
  after?: string[];
  demo?(context: ServiceContext): void | Promise<void>;
  routes(app: FastifyInstance, context: ServiceContext): void;
}

/** By subject, the folder's name; further files of a subject are called "workouts/itemRoutes". */
export async function findAreas(): Promise<Map<string, Area>> {
  const folder = join(__dirname, 'areas');
  // Unlike import(), it takes TypeScript wherever the service runs: alone, in unit tests and in journeys.
  const load = createRequire(__filename) as (file: string) => { area: Area };
  const areas = new Map<string, Area>();
  for (const subject of (await readdir(folder)).sort()) {
    for (const file of (await readdir(join(folder, subject))).sort()) {
      const [, name] = /^(routes|\w+Routes)\.ts$/.exec(file) ?? [];
      if (name) areas.set(name === 'routes' ? subject : `${subject}/${name}`, load(join(folder, subject, file)).area);
    }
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
