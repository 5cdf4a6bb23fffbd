import { dirname, join } from 'node:path';

import type { Area } from '../../area';
import { Refusal } from '../../refusal';
import { pictureName, pictureOf } from './pictures';
import { runs } from './records';

export const area: Area = {
  routes(app, { data, uploadDir }) {
    app.get<{ Params: { id: string; file: string } }>(
      '/api/running/runs/:id/map/:file',
      { config: { signIn: 'ignored' } },
      async ({ params: { id, file } }, reply) => {
        const run = data.table(runs).get(id);
        if (!run || run.route.length < 2 || file !== pictureName(run)) {
          throw new Refusal(404, 'This picture does not exist.');
        }
        const picture = await pictureOf(run, join(dirname(uploadDir), 'routes'));
        reply.header('cache-control', 'public, max-age=31536000, immutable');
        reply.header('cross-origin-resource-policy', 'cross-origin');
        return reply.type('image/png').send(picture);
      },
    );
  },
};
