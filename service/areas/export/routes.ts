/*
 * Writes a letter and the tables of the signed-in person to a new folder, then answers 202 once
 * all files are there.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import type { Area } from '../../area';
import { now } from '../../clock';
import { exportTables } from './tables';

/** This service sends no mail. What people would get by mail lies in `mail/` of its data folder. */
export const area: Area = {
  routes(app, { data, dataDir }) {
    app.post('/api/me/export/', async ({ viewer }, reply) => {
      // Windows allows no colons in file names, so those of the time become dots.
      const folder = join(dataDir, 'mail', `${now().replaceAll(':', '.')}-export-${viewer.id}`);
      // These modes keep other accounts of the machine out of the folder and its files.
      await mkdir(folder, { recursive: true, mode: 0o700 });
      const letter = `To: ${viewer.email}\nSubject: Your Kavel data\n\nHere is what Kavel keeps of you, as tables.\n`;
      for (const [name, content] of [['letter.txt', letter], ...exportTables(data, viewer)] as const) {
        await writeFile(join(folder, name), content, { mode: 0o600 });
      }
      console.log(`The export of ${viewer.username} is in ${folder}`);
      return reply.code(202).send({ detail: `Your data are on their way to ${viewer.email}.` });
    });
  },
};
