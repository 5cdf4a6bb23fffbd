import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

import type { Area } from '../../area';
import { addressAt } from '../../paging';

const TILES = join(__dirname, 'tiles');
const STYLE = join(__dirname, 'style.json');
/** Browsers and phones keep them; after a day they ask whether there is a newer one. */
const ONE_DAY = 'public, max-age=86400';

export const area: Area = {
  routes(app) {
    const config = { signIn: 'ignored' } as const;

    app.get('/api/map/style.json', { config }, async (request, reply) => {
      const style = await readFile(STYLE, 'utf8');
      reply.type('application/json; charset=utf-8');
      return style.replaceAll('{service}', addressAt(request, '').origin);
    });

    // The map covers one city. Around it there is nothing to draw, which is no mistake.
    app.get<{ Params: Record<'zoom' | 'x' | 'tile', string> }>(
      '/api/map/:zoom/:x/:tile',
      { config },
      async ({ params: { zoom, x, tile } }, reply) => {
        const path = `${zoom}/${x}/${tile}`;
        const bytes = /^\d+\/\d+\/\d+\.mvt$/.test(path) && (await readFile(join(TILES, path)).catch(() => undefined));
        reply.header('cache-control', ONE_DAY);
        if (!bytes) return reply.code(204).send();
        return reply.type('application/vnd.mapbox-vector-tile').send(bytes);
      },
    );
  },
};
